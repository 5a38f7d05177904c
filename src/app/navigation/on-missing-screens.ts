import { catchError, filter, mergeMap } from 'rxjs'
import { buildLogger } from '~/app/logger'
import { reloadAt } from '~/core-utilities/fresh-page'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { MissingScreens } from '~/platform/pages/screens'
import { stateChangeError, stateGo } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'

const logger = buildLogger('epics')

/**
 * The network went before the page's code had come, or the server has newer files than the app that
 * runs here. The member stays on the page before it, and can ask again.
 */
export const onMissingScreens = injectEpic(
  ['$toast', '$translate', '$state'],
  (action$, _store, dependencies) =>
    action$.pipe(
      ofType(stateChangeError),
      filter(({ payload }) => payload.err instanceof MissingScreens),
      mergeMap(async ({ payload: { err, toState, toParams, fromState } }) => {
        logger.warn({ err }, 'onMissingScreens')
        const { $toast, $translate, $state } = dependencies
        const address = $state.href(toState.name, toParams)
        // A page that has only just been loaded has the latest files.
        if (fromState.name && address && (await reloadAt(address))) return []
        return new Promise<ReduxAction[]>((resolve) => {
          $toast.showI18nMessage({
            messageId: 'default.offline.message',
            type: TOAST_TYPES.error,
            toastOptions: {
              onClose: () => resolve([]),
              // Without a page before it there is nothing else to do.
              ...(!fromState.name && { autoClose: false }),
            },
            action: {
              label: $translate.text('default.retry.label'),
              handler: () => resolve([stateGo(toState.name, toParams)]),
            },
          })
        })
      }),
      mergeMap((actions) => actions),
      catchError(epicErrorHandler(logger, 'onMissingScreens')),
    ),
)
