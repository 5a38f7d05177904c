/*
 * Turns signals from the store into attempts to send pending items. Being online opens a stream of
 * triggers, going offline closes it, and each trigger that passes the throttle starts attempts
 * over the slice on screen and those kept after their screen was left.
 */
import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  NEVER,
  of,
  skip,
  startWith,
  switchMap,
  take,
  takeUntil,
  tap,
} from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { Epic } from '~/state/epics/epic'
import type { ListMachine } from './list-machine'
import { buildSyncAttempts } from './sync-attempts'
import { buildUnsentChanges } from './unsent-changes'

/** The epics that bring local changes to the server. */
export function buildModelSyncEpics(machine: ListMachine) {
  const { actions, options, logger } = machine
  const { isAppReady$, isOnline$, isOffline$ } = options
  const { keepUnsentChanges, getSlices } = buildUnsentChanges(machine)
  const { createSyncAttempts, forgetRefusal, getToken } = buildSyncAttempts(machine, getSlices)
  const triggers = new Set([
    ...(options.syncModelActionsTypes ?? []),
    actions.updateSyncStatus.TYPE,
  ])

  /** While the server can be reached, every change is a reason to look for pending items. */
  const syncModelUpdates: Epic = (action$, store) => {
    // The token is read again on every action. The first reading is only the baseline and is
    // skipped, so the readings a, a, b give one trigger, at b.
    const change$ = merge(
      action$.pipe(filter(({ type }) => triggers.has(type))),
      action$.pipe(
        startWith(null),
        map(() => getToken(store)),
        distinctUntilChanged(),
        skip(1),
      ),
    )
    // A refusal is forgotten before the first attempt of each online signal, or it would still
    // hold that attempt back. `takeUntil` sits inside, ahead of `mergeMap`: going offline stops
    // new triggers, while running attempts finish and the next online signal starts afresh.
    return (isOnline$?.(action$) ?? of(null)).pipe(
      tap(forgetRefusal),
      switchMap(() =>
        change$.pipe(
          startWith(null),
          throttleEnds(options.syncModelAttemptThrottle),
          takeUntil(isOffline$?.(action$) ?? NEVER),
        ),
      ),
      mergeMap(() => createSyncAttempts(store)),
      catchError(epicErrorHandler(logger, 'syncModelUpdates')),
    )
  }

  /** After a restart, pending items go out as soon as the app is ready. */
  const onAppReload: Epic = (action$, store) =>
    (isAppReady$?.(action$) ?? EMPTY).pipe(
      take(1),
      mergeMap(() => createSyncAttempts(store)),
      catchError(epicErrorHandler(logger, 'onAppReload')),
    )

  const epics = [keepUnsentChanges, syncModelUpdates]
  return isAppReady$ && !options.hasParentId ? [...epics, onAppReload] : epics
}
