import {
  distinctUntilChanged,
  filter,
  fromEvent,
  map,
  type Observable,
  ReplaySubject,
  share,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs'

/** In ms without a scroll event: long enough for a slow phone, which leaves out frames. */
const REST = 150

const isStill$ = fromEvent(document, 'scroll', { capture: true, passive: true }).pipe(
  switchMap(() =>
    timer(REST).pipe(
      map(() => true),
      startWith(false),
    ),
  ),
  startWith(true),
  distinctUntilChanged(),
  share({ connector: () => new ReplaySubject(1), resetOnRefCountZero: false }),
)

/** Begins at once, but not while anything scrolls: what only flies by must ask the server for nothing. */
export const whenStill = <Value>(source$: Observable<Value>) =>
  isStill$.pipe(
    filter(Boolean),
    take(1),
    switchMap(() => source$),
  )
