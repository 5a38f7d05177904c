/*
 * Cancels the open dialogs after each successful route change, except those whose options keep
 * them open. The work is a side effect in tap, on the action passing through; the filter behind it
 * stands between that route action and the epic's output.
 */
import { catchError, filter, tap } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { buildLogger } from '~/state/logger'
import './react-redux-modal-epics'

const logger = buildLogger('modals')

/** A dialog belongs to the screen it was opened on. */
export const onLocationChange = injectEpic(['modalManager'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    tap(() => dependencies.modalManager.closeAllOnNav()),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onLocationChange')),
  ),
)

export const epics: readonly Epic[] = [onLocationChange]
