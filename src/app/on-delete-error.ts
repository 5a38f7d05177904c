import { catchError, EMPTY, from, mergeMap } from 'rxjs'
import { getDeletionMessage } from '~/core-utilities/failures'
import { buildLogger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { type ActionSource, ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import type { DeleteErrorPayload } from '~/state/feature'

const logger = buildLogger('system/epics')

/** Tells the user of every deletion that failed; a second failure does not hide the first. */
export const buildDeleteErrorEpic = (
  getDeleteErrors: () => readonly ActionSource<DeleteErrorPayload>[],
) =>
  injectEpic(['$toast'], (action$, _store, dependencies) =>
    action$.pipe(
      ofType(...getDeleteErrors()),
      mergeMap(({ payload: { err, label } }) => {
        const toast = dependencies.$toast.showI18nMessage({
          messageId: getDeletionMessage(err),
          messageParams: { label: label || 'this' },
          type: TOAST_TYPES.error,
        })
        // There is nobody left to tell that a toast could not be shown.
        return from(toast).pipe(
          mergeMap(() => EMPTY),
          catchError(() => EMPTY),
        )
      }),
      catchError(epicErrorHandler(logger, 'onDeleteItem')),
    ),
  )
