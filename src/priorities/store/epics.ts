/*
 * Sends sweeps and pin toggles from the store to the server and answers each with a success or an
 * error action. The reducers hear of the outcome only through these. A failed request is caught
 * inside its own inner stream, while the outer catchError takes what breaks in the epic itself.
 */
import { catchError, from, map, mergeMap, of } from 'rxjs'
import { apiUrl } from '~/core-utilities/rest-access'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { buildLogger } from '~/priorities/logger'
import { USER_PRIORITIES_COLLECTION } from '~/priorities/names'
import { getToggledPriority } from '~/priorities/user-priority'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import {
  sweepList,
  sweepListError,
  sweepListSuccess,
  togglePin,
  togglePinError,
  togglePinSuccess,
} from './actions'

const SWEEP_THROTTLE = 500

const logger = buildLogger('epics')

/**
 * The DELETE names no pin: it goes to the collection as a whole, and the server decides what is
 * done and goes.
 */
export const onSweepList = injectEpic(['fetchUtils'], (action$, _store, { fetchUtils }) =>
  action$.pipe(
    ofType(sweepList),
    throttleEnds(SWEEP_THROTTLE),
    mergeMap(() =>
      from(
        fetchUtils.requestWithAuth(apiUrl(USER_PRIORITIES_COLLECTION), { method: 'DELETE' }),
      ).pipe(
        map(() => sweepListSuccess()),
        catchError((err) => {
          // Caught here, a failure becomes an action and the epic listens on. Let out of mergeMap,
          // it would end the stream and drop the other requests under way.
          logger.error({ err }, 'Failed to sweep list')
          return of(sweepListError({ err }))
        }),
      ),
    ),
    catchError(epicErrorHandler(logger, 'onSweepList')),
  ),
)

/**
 * Requests run side by side, and a new one does not cancel an earlier one. Two quick presses can
 * therefore be answered in either order; each answer carries its own id and priority.
 */
export const onTogglePin = injectEpic(['fetchUtils'], (action$, _store, { fetchUtils }) =>
  action$.pipe(
    ofType(togglePin),
    mergeMap(({ payload: { id, priority } }) =>
      from(
        fetchUtils.requestWithAuth(apiUrl(USER_PRIORITIES_COLLECTION, id), {
          method: 'PATCH',
          body: JSON.stringify({ priority }),
        }),
      ).pipe(
        map(() => togglePinSuccess({ id, priority })),
        catchError((err) => {
          logger.error({ err }, 'Failed to toggle a pin')
          // The payload holds the level that was asked for, so toggling it gives back the one from
          // before, which the reducer needs to undo the move.
          return of(togglePinError({ id, priority: getToggledPriority(priority) }))
        }),
      ),
    ),
    catchError(epicErrorHandler(logger, 'onTogglePin')),
  ),
)
