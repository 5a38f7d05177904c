import { catchError, filter, mergeMap } from 'rxjs'
import { buildLogger } from '~/app/logger'
import { answerMissingCode, loadPageAnew, wouldLoseWork } from '~/core-utilities/fresh-page'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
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
  ['$toast', '$translate', '$state', 'FirebaseConnectionService'],
  (action$, _store, dependencies) =>
    action$.pipe(
      ofType(stateChangeError),
      filter(({ payload }) => payload.err instanceof MissingScreens),
      mergeMap(({ payload: { err, toState, toParams, fromState } }) => {
        logger.warn({ err }, 'onMissingScreens')
        const { isOnItsWay } = err as MissingScreens
        const address = dependencies.$state.href(toState.name, toParams)
        // The app that runs here can do more on a dead line than the browser, which would have to load it.
        const isKept = () =>
          (fromState.name && !dependencies.FirebaseConnectionService.online) || wouldLoseWork()
        return new Promise<ReduxAction[]>((resolve) => {
          answerMissingCode(dependencies, {
            address,
            isSilent: isOnItsWay,
            retry: () =>
              isOnItsWay && !isKept()
                ? loadPageAnew(address)
                : resolve([stateGo(toState.name, toParams)]),
            toastOptions: {
              onClose: () => resolve([]),
              // Without a page before it there is nothing else to do.
              ...(!fromState.name && { autoClose: false }),
            },
          })
        })
      }),
      mergeMap((actions) => actions),
      catchError(epicErrorHandler(logger, 'onMissingScreens')),
    ),
)
