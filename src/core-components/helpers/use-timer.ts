import { useEffect, useState } from 'react'

function buildTimer() {
  let running: ReturnType<typeof setTimeout> | undefined
  let hasEnded = false
  const stop = () => {
    clearTimeout(running)
    running = undefined
  }
  return {
    stop,
    isRunning: () => running !== undefined,
    /** Replaces what was started before. */
    start(duration: number, callback?: () => void) {
      stop()
      if (hasEnded) return
      running = setTimeout(() => {
        running = undefined
        callback?.()
      }, duration)
    },
    live() {
      hasEnded = false
      return () => {
        hasEnded = true
        stop()
      }
    },
  }
}

/** The one timer of a component; what it waits for ends with the component. */
export function useTimer() {
  const [timer] = useState(buildTimer)
  useEffect(() => timer.live(), [timer])
  return timer
}
