import { useEffect, useLayoutEffect, useState } from 'react'
import { BehaviorSubject, filter, take, timeout } from 'rxjs'

/**
 * Gives a function that waits until the value, which a component is given, is another one than `former`.
 * The value may have come before anybody asked. The wait fails after `limit` milliseconds; it ends
 * without an outcome when the component goes.
 */
export function useNextValue<Value>(value: Value) {
  const [value$] = useState(() => new BehaviorSubject(value))
  useLayoutEffect(() => {
    if (value$.value !== value) value$.next(value)
  }, [value$, value])
  useEffect(() => () => value$.complete(), [value$])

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
