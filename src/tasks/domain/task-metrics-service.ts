/*
 * Streams the metrics of a task from the realtime database, either into a callback bound to an
 * Angular scope or as an observable. Both ways go through one reader, which remembers the last
 * value by id and starts the next stream with it. They differ in how they end after an error: the
 * callback hears nothing more, the observable gives null and completes.
 */
import type angular from 'angular'
import {
  catchError,
  defer,
  EMPTY,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
  takeUntil,
  tap,
  timer,
} from 'rxjs'
import { judgeFailure } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'

type BindMetrics = (
  scope: angular.IScope,
  model: object,
  onUpdate: (metrics: unknown) => void,
  useTimeout?: number,
) => void

interface TaskMetricsService extends BindMetrics {
  bindMetricsToScope: BindMetrics
  getMetrics$(model: object, useTimeout?: number): Observable<unknown>
}

/** Follows the counts of what tasks ask for. The last ones of each task show at once. */
export const buildTaskMetricsService = injectable(
  ['FirebaseUtil', '$exceptionHandler'],
  (database, $exceptionHandler): TaskMetricsService => {
    // Shared by all streams of this service, so a value seen by one is there for the next.
    const latest = new Map<string, unknown>()

    const read = (model: object, delay: number, afterError$: Observable<null>) => {
      const id = getId(model) ?? ''
      // Deferred, so the database is observed on subscription, and with a delay only once the
      // timer has fired.
      const watch$ = defer(() =>
        database.firebaseRef(`${getCollection(model)}-metrics`, id, 'data').observe('value'),
      ).pipe(
        map((snapshot): unknown => snapshot.val()),
        tap((metrics) => latest.set(id, metrics)),
      )
      const live$ = delay ? timer(delay).pipe(switchMap(() => watch$)) : watch$
      // Looked up when read is called, not on subscription. With { reqCount: 2 } known and a delay
      // of 10,000 ms, that value is given at once and the database is asked ten seconds later. A
      // null is not repeated.
      const known = latest.get(id)
      return (known ? live$.pipe(startWith(known)) : live$).pipe(
        catchError((error) => {
          // A task may go, or become private, while it is on the screen.
          if (judgeFailure(error) !== 'not allowed')
            $exceptionHandler(
              error,
              'TaskCardController.metrics error occurred in metrics observer',
            )
          return afterError$
        }),
      )
    }

    const bindMetricsToScope: BindMetrics = (scope, model, onUpdate, useTimeout = 0) => {
      read(model, useTimeout, EMPTY)
        .pipe(takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)))
        .subscribe(onUpdate)
    }
    const getMetrics$ = (model: object, useTimeout = 0) => read(model, useTimeout, of(null))
    // The service can be called as a function itself, which does the same as its
    // bindMetricsToScope.
    return Object.assign(bindMetricsToScope, { bindMetricsToScope, getMetrics$ })
  },
)

declare module '~/platform/services' {
  interface Services {
    TaskMetricsService: TaskMetricsService
  }
}
