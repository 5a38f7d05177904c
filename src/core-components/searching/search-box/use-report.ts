import { useRef, useState } from 'react'
import { useLatest, useTimer } from '~/core-components/helpers'

/** Tells the owner each new text, at once or after a pause. */
export function useReport(pause = 0, tell?: (text: string) => void) {
  const [duration] = useState(pause)
  const latest = useLatest(tell)
  const timer = useTimer()
  /** What the owner knew before the texts that still wait. */
  const known = useRef('')
  return {
    report(text: string, before: string) {
      if (!(duration > 0)) {
        latest.current?.(text)
        return
      }
      if (!timer.isRunning()) known.current = before
      timer.start(duration, () => latest.current?.(text))
    },
    /** Drops the text that still waits, if one does, and gives the one that its owner knows. */
    drop() {
      if (!timer.isRunning()) return
      timer.stop()
      return known.current
    },
  }
}
