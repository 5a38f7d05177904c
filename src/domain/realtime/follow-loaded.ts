import { merge, type Observable, of, switchMap } from 'rxjs'
import type { LiveObject } from './live-object/types'
import { whenFilled } from './live-object/when-filled'

/**
 * A live list as soon as the database has told what is in it, and then at most once a period, in ms, after
 * its changes. Until then nobody can say that it is empty.
 */
export const followLoaded = <Child>(
  list: LiveObject<Child>,
  throttle: number,
): Observable<LiveObject<Child>> =>
  whenFilled(list).pipe(switchMap(() => merge(of(list), list.$toObservable({ throttle }))))

/** The same with the linked records of its children. */
export const followWithItems = <Child>(list: LiveObject<Child>): Observable<LiveObject<Child>> =>
  whenFilled(list).pipe(switchMap(() => list.$toObservable({ throttle: 0, loadItems: true })))
