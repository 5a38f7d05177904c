import {
  distinctUntilChanged,
  endWith,
  ignoreElements,
  map,
  type Observable,
  type OperatorFunction,
  Subject,
  scan,
  shareReplay,
  startWith,
  take,
  takeUntil,
} from 'rxjs'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'

/** A burst of presses counts as its first and its last. */
const BURST = 300

function createSwitch(
  props$: Observable<unknown>,
  initial: boolean,
  turn: OperatorFunction<unknown, boolean>,
) {
  const calls$ = new Subject<unknown>()
  const end$ = props$.pipe(ignoreElements(), endWith(null))
  return {
    handler: (value?: unknown) => calls$.next(value),
    stream: calls$.pipe(
      turn,
      takeUntil(end$),
      startWith(initial),
      distinctUntilChanged(),
      shareReplay({ bufferSize: 1, refCount: true }),
    ),
  }
}

/**
 * A boolean that its handler sets with true or false, and flips with anything else, such as an event.
 * It ends with the properties of its component.
 */
export const createToggleState = (props$: Observable<unknown>, initial = false) =>
  createSwitch(props$, initial, (calls$) =>
    calls$.pipe(
      throttleEnds(BURST),
      scan((isOn, value) => (typeof value === 'boolean' ? value : !isOn), initial),
    ),
  )

/** A boolean that turns true at the first call of its handler, for good. */
export const createToggleOnceState = (props$: Observable<unknown>) =>
  createSwitch(props$, false, (calls$) =>
    calls$.pipe(
      take(1),
      map(() => true),
    ),
  )
