/*
 * Opens the access dialog whenever `showManageAccess` is dispatched. The screens are loaded at
 * that moment, then the dialog is shown with the action's record as `targetDomain`. The epic
 * dispatches nothing itself, and a failure to load is logged and answered to the member.
 */
import { catchError, ignoreElements, switchMap } from 'rxjs'
import { buildLogger } from '~/auth/logger'
import { answerMissingCode } from '~/core-utilities/fresh-page'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { codeOnDemand } from '~/platform/pages/screens'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { unlessSilent } from '~/state/requests/until-silence'
import { showManageAccess } from './actions'

const logger = buildLogger('epics')

/**
 * The import runs when this is called, not when the epic is set up.
 */
const loadScreens = codeOnDemand(() => import('./screens'))

export const onShowManageAccess = injectEpic(
  ['$injector', '$modal', '$toast', '$translate'],
  (action$, _store, services) =>
    action$.pipe(
      ofType(showManageAccess),
      switchMap(async ({ payload }) => {
        const { $injector, $modal } = services
        try {
          // Has to be finished before `show`, which needs the template that comes with this code.
          const { manageAccessModal } = await unlessSilent(loadScreens($injector))
          // Not awaited: the `try` covers loading and opening, not the time during which the
          // dialog is open. Its rejection on closing is therefore handled separately.
          const dialog = $modal.show({
            template: manageAccessModal,
            controller: 'ManageAccessModalController',
            locals: { targetDomain: payload.target },
          })
          // Closing it is its only outcome.
          dialog.catch(() => {})
        } catch (err) {
          // Since the error is caught inside the callback, the stream of actions goes on and a
          // later click can try again.
          logger.warn({ err }, 'The dialog for access could not be shown')
          answerMissingCode(services)
        }
      }),
      ignoreElements(),
      catchError(epicErrorHandler(logger, 'onShowManageAccess')),
    ),
)

export const epics = [onShowManageAccess]
