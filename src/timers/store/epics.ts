/*
 * Does the work that surrounds the timers in the store: loading and dropping the list with the
 * session, holding the watch on the device's position, announcing refusals and confirming
 * removals. The epics take only ids or a signal from an action and read the timers from the store,
 * so they rely on the reducers having handled that action first. What they decide goes back as
 * further actions, except for a refusal, which ends in a toast.
 */
import { catchError, filter, ignoreElements, map, merge, mergeMap, tap } from 'rxjs'
import { confirmDeletion } from '~/core-components/overlays/popup'
import { gpsSupported } from '~/core-utilities/device-services/device'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { deregisterTracking, registerTracking } from '~/settings/tracking/actions'
import { getCachedPayload, isTracking } from '~/settings/tracking/track-location'
import { ofType, type ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { firebaseAuthSuccess, requestLogout } from '~/state/session-actions'
import type { TimerIds } from '~/timers/active-timer'
import { describeElapsedTime, getElapsedTime } from '~/timers/elapsed'
import { buildLogger } from '~/timers/logger'
import { ACTIVE_TIMERS_LIST_NAME } from '~/timers/names'
import {
  pauseTimer,
  removeTimer,
  startTimer,
  stopTimer,
  timerRemoved,
  updateTimerGps,
} from './actions'
import { reduxList } from './active-timers-list'
import { hasGpsItems } from './gps'
import { getActiveTimers } from './selectors'

const logger = buildLogger('epics')
const { actions } = reduxList
/**
 * Registering, checking and releasing the watch must all use this one key, or the watch would
 * never be found again.
 */
const key = ACTIVE_TIMERS_LIST_NAME

/**
 * A sign-in without a user id loads nothing.
 */
export const onInit: Epic = (action$) =>
  merge(
    action$.pipe(
      ofType(firebaseAuthSuccess),
      filter(({ payload }) => Boolean(payload.userId)),
      map(() => actions.initList()),
    ),
    action$.pipe(
      ofType(requestLogout),
      map(() => actions.destroyList()),
    ),
  ).pipe(catchError(epicErrorHandler<ReduxAction>(logger, 'onInit')))

/** A started timer claims the watch of the device's position, or gets the position that is known. */
export const onStartTimer: Epic = (action$, store) =>
  action$.pipe(
    ofType(startTimer),
    filter(gpsSupported),
    mergeMap((): ReduxAction[] => {
      const state = store.getState()
      // Only the first timer registers. A later one would otherwise have no position until the
      // device reports the next; if none is known yet, nothing is emitted.
      if (!isTracking(state, key)) return [registerTracking({ key })]
      const known = getCachedPayload(state)
      return known ? [updateTimerGps(known)] : []
    }),
    catchError(epicErrorHandler(logger, 'onStartTimer')),
  )

/** The watch ends with the last timer that takes positions, however that leaves. */
export const onStopTimer: Epic = (action$, store) =>
  action$.pipe(
    ofType(
      stopTimer,
      pauseTimer,
      actions.syncListSuccess,
      actions.loadPageSuccess,
      actions.updateSyncStatus,
    ),
    map(() => store.getState()),
    filter((state) => isTracking(state, key) && !hasGpsItems(getActiveTimers(state))),
    map(() => deregisterTracking({ key })),
    catchError(epicErrorHandler(logger, 'onStopTimer')),
  )

/**
 * Finds a timer by server id or request id, so an action made before the first answer still hits.
 * Gives undefined when the timer is gone.
 */
const findTimer = (store: EpicStore, { id, requestId }: TimerIds) => {
  const { list } = getActiveTimers(store.getState())
  return list[reduxList.reducers.getListId(id, requestId, list) ?? '']
}

/** Its member may be anywhere, and a timer that was stopped shows nowhere else but at home. */
export const onRefusal = injectEpic(['$toast', '$translate'], (action$, store, services) =>
  action$.pipe(
    ofType(actions.updateSyncStatus),
    filter(({ payload }) => payload.syncStatus === SyncStatus.UNRECOVERABLE),
    tap(({ payload }) => {
      // The reducer has already stored the reason in the timer, as the action itself is only used
      // for its ids and status.
      const { refusal = '', target } = findTimer(store, payload) ?? {}
      const reason = services.$translate.text(refusal)
      services.$toast.showMessageSync(reason, target?.value, TOAST_TYPES.error)
    }),
    ignoreElements(),
    catchError(epicErrorHandler(logger, 'onRefusal')),
  ),
)

/**
 * The async step returns a list of actions, which the second `mergeMap` flattens. An open dialog
 * does not hold up another removal.
 */
export const onRemoveTimer = injectEpic(['$popup', '$translate'], (action$, store, services) =>
  action$.pipe(
    ofType(removeTimer),
    mergeMap(async ({ payload }) => {
      const timer = findTimer(store, payload)
      // A timer that has left the list ends here, without a dialog.
      if (!timer) return []
      // Names the task and the time worked, so the member sees what would be lost.
      const work = `${timer.target.value}: ${describeElapsedTime(getElapsedTime(timer))}`
      const title = services.$translate.text('default.delete.label')
      if (!(await confirmDeletion(services, title, work))) return []
      // What the server knows of it comes back.
      return timer.id ? [timerRemoved(payload), actions.initList()] : [timerRemoved(payload)]
    }),
    mergeMap((outcome) => outcome),
    catchError(epicErrorHandler<ReduxAction>(logger, 'onRemoveTimer')),
  ),
)
