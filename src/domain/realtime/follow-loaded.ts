import { merge, type Observable, of, switchMap } from 'rxjs'
import type { LiveObject } from './live-object/types'
import { whenFilled } from './live-object/when-filled'

/** A live list as soon as it has loaded, and then at most once a period, in ms, after its changes. */
export const followLoaded = <Child>(
  list: LiveObject<Child>,
  throttle: number,
): Observable<LiveObject<Child>> =>
  whenFilled(list).pipe(switchMap(() => merge(of(list), list.$toObservable({ throttle }))))
