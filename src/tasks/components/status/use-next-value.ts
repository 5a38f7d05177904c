import { useLayoutEffect, useState } from 'react'
import { BehaviorSubject, filter, take, timeout } from 'rxjs'

/**
 * Gives a function that waits until the value, which a component is given, is another one than `former`.
 * The value may have come before anybody asked. The wait fails after `limit` milliseconds. A component that
 * is hidden hears of its values when it shows again, and so does whoever waits.
 */
export function useNextValue<Value>(value: Value) {
  const [value$] = useState(() => new BehaviorSubject(value))
  useLayoutEffect(() => {
    if (value$.value !== value) value$.next(value)
  }, [value$, value])

  return (former: Value, limit?: number) =>
    new Promise<Value>((resolve, reject) => {
      const next$ = value$.pipe(
        filter((next) => next !== former),
        take(1),
      )
      const limited$ = limit === undefined ? next$ : next$.pipe(timeout({ first: limit }))
      limited$.subscribe({ next: resolve, error: reject })
    })
}
