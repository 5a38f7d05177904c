import { useRef, useState } from 'react'
import { useLatest, useTimer } from '~/core-components/helpers'

/** Tells the owner each new text, at once or after a pause. */
export function useReport(pause = 0, firstText: string, tell?: (text: string) => void) {
  const [duration] = useState(pause)
  const latest = useLatest(tell)
  const timer = useTimer()
  const texts = useRef<{ last?: string; told: string }>({ told: firstText })
  return {
    report(text: string) {
      if (!(duration > 0)) {
        latest.current?.(text)
        return
      }
      if (text === texts.current.last) return
      texts.current.last = text
      timer.start(duration, () => {
        texts.current.told = text
        latest.current?.(text)
      })
    },
    /** Drops the text that still waits, if one does, and gives the one that its owner knows. */
    drop() {
      if (!timer.isRunning()) return
      timer.stop()
      texts.current.last = texts.current.told
      return texts.current.told
    },
    /** For an owner who knows none of these texts. */
    forget() {
      timer.stop()
      texts.current = { told: '' }
    },
  }
}
