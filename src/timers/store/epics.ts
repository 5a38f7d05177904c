import { catchError, filter, first, ignoreElements, map, merge, mergeMap, tap } from 'rxjs'
import { gpsSupported } from '~/core-utilities/device-services/device'
import { getFailureMessage } from '~/core-utilities/failures'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { deregisterTracking, registerTracking } from '~/settings/tracking/actions'
import { getCachedPayload, isTracking } from '~/settings/tracking/track-location'
import { ofType, type ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { firebaseAuthSuccess, requestLogout } from '~/state/session-actions'
import { buildLogger } from '~/timers/logger'
import { ACTIVE_TIMERS_LIST_NAME } from '~/timers/names'
import { pauseTimer, startTimer, stopTimer, updateTimerGps } from './actions'
import { reduxList } from './active-timers-list'
import { hasGpsItems } from './gps'
import { getActiveTimers } from './selectors'

const logger = buildLogger('epics')
const { actions } = reduxList
const key = ACTIVE_TIMERS_LIST_NAME

type SentTimer = { id?: string; requestId?: string }

const isSameTimer = (a: SentTimer, b: SentTimer) =>
  b.requestId === undefined ? a.id === b.id : a.requestId === b.requestId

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

/** A timer that the server refuses leaves the list with its hours: the member must hear of it. */
export const onRefusal = injectEpic(['$toast', '$translate'], (action$, store, services) => {
  const status$ = action$.pipe(ofType(actions.updateSyncStatus))
  return status$.pipe(
    filter(({ payload }) => payload.syncStatus === SyncStatus.IN_PROGRESS),
    mergeMap(({ payload: sent }) => {
      const { list } = getActiveTimers(store.getState())
      const id = reduxList.reducers.getListId(sent.id, sent.requestId, list)
      const name = id === undefined ? undefined : list[id]?.target.value
      return status$.pipe(
        first(({ payload }) => payload.syncTime === sent.syncTime && isSameTimer(payload, sent)),
        filter(({ payload }) => payload.syncStatus === SyncStatus.UNRECOVERABLE),
        tap(({ payload }) => {
          const { $toast, $translate } = services
          const reason = $translate.text(getFailureMessage(payload.err, 'save.failed.message'))
          $toast.showMessageSync(reason, name, TOAST_TYPES.error, {
            toastOptions: { autoClose: false },
          })
        }),
      )
    }),
    ignoreElements(),
    catchError(epicErrorHandler(logger, 'onRefusal')),
  )
})
