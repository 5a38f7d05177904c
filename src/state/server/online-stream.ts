import { fromEvent, map, merge, type Observable, of, shareReplay, startWith } from 'rxjs'

const watchOnline = (): Observable<boolean> =>
  'onLine' in navigator && 'ononline' in window
    ? merge(
        fromEvent(window, 'online').pipe(map(() => true)),
        fromEvent(window, 'offline').pipe(map(() => false)),
      ).pipe(startWith(navigator.onLine))
    : of(true)

let online$: Observable<boolean> | undefined

/** Whether the browser reports a network: its latest word at once, then every change. */
export const getOnline$ = () => {
  online$ ??= watchOnline().pipe(shareReplay(1))
  return online$
}
