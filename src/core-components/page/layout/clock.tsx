import { type ComponentType, useEffect, useState } from 'react'
import { asyncScheduler, interval, isObservable, type Observable, observeOn } from 'rxjs'
import type { Wrapped } from './injected'

interface Ticks<Tick> {
  /** How many periods have passed, counted from 0; -1 before the first. */
  clock: Tick | number
}

/** Draws a component anew with every period, in ms, or with every value of a stream. */
export function Clock<Props extends object, Tick = number>(
  WrappedComponent: ComponentType<Props>,
  period: number | Observable<Tick>,
) {
  if (typeof period !== 'number' && !isObservable(period))
    throw new Error('Clock missing required period')
  const ticks$: Observable<Tick | number> = isObservable(period) ? period : interval(period)

  return function Clocked(props: Wrapped<Props, Ticks<Tick>>) {
    const [clock, setClock] = useState<Tick | number>(-1)
    useEffect(() => {
      const ticking = ticks$
        .pipe(observeOn(asyncScheduler))
        .subscribe((tick) => setClock(() => tick))
      return () => ticking.unsubscribe()
    }, [])
    return <WrappedComponent {...({ clock, ...props } as unknown as Props)} />
  }
}
