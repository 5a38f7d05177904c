import { catchError, filter, tap } from 'rxjs'
import { buildLogger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import './react-redux-modal-epics'

/** A dialog belongs to the screen it was opened on. */
export const onLocationChange = injectEpic(['modalManager'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    tap(() => dependencies.modalManager.closeAllOnNav()),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(buildLogger('state/modals'), 'onLocationChange')),
  ),
)

export const epics: readonly Epic[] = [onLocationChange]
