import { filter, map, type Observable, take } from 'rxjs'

/** Ends an epic that only has side effects: `filter(noActionsEmitted)` lets nothing out. */
export const noActionsEmitted = (_value: unknown): _value is never => false

/** The first truthy `init` of a stream of properties. */
export const buildInit$ = <Init>(props$: Observable<{ init?: Init }>) =>
  props$.pipe(
    map(({ init }) => init),
    filter((init): init is NonNullable<Init> => Boolean(init)),
    take(1),
  )
