/*
 * Sends texts straight to the callback, or through a debounced subject when a positive pause was
 * given. Either way the latest callback is looked up on delivery, so a new one needs no new
 * subscription.
 */
import { useEffect, useState } from 'react'
import { debounceTime, distinctUntilChanged, Subject } from 'rxjs'
import { useLatest } from '../helpers'

/** Reports texts, each once; after a pause when one is given. */
export function useReport(duration: number | undefined, report?: (text: string) => void) {
  const latest = useLatest(report)
  const [texts$] = useState(() => new Subject<string>())
  // Kept from the first render; a later duration changes nothing.
  const [pause] = useState(duration)
  const isPaused = typeof pause === 'number' && pause > 0
  useEffect(() => {
    if (!isPaused) return
    const reports = texts$
      .pipe(distinctUntilChanged(), debounceTime(pause))
      .subscribe((text) => latest.current?.(text))
    return () => reports.unsubscribe()
  }, [texts$, latest, isPaused, pause])
  return (text: string) => (isPaused ? texts$.next(text) : latest.current?.(text))
}
