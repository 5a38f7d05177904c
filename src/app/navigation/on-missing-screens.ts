import {
  catchError,
  concat,
  endWith,
  filter,
  ignoreElements,
  mergeMap,
  retry,
  takeUntil,
  tap,
  timer,
} from 'rxjs'
import { buildLogger } from '~/app/logger'
import { answerMissingCode, loadPageAnew, wouldLoseWork } from '~/core-utilities/fresh-page'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { MissingScreens } from '~/platform/pages/screens'
import { explainWait } from '~/platform/pages/tell-wait'
import { stateChangeError, stateChangeStart, stateGo } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { lifeSign$ } from '~/state/server/life-sign'

const logger = buildLogger('epics')

/** In ms. */
const BETWEEN_TRIES = 5000

const serverAnswers$ = concat(timer(BETWEEN_TRIES).pipe(ignoreElements()), lifeSign$).pipe(retry())

/**
 * The network went before the page's code had come, or the server has newer files than the app that
 * runs here. The member stays on the page before it, and can ask again. Where there is none, the app
 * begins anew by itself.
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
        if (!fromState.name) {
          explainWait(dependencies.$translate.text('default.server.unreached.message'))
          return serverAnswers$.pipe(
            endWith([]),
            tap(() => loadPageAnew(address)),
            takeUntil(action$.pipe(ofType(stateChangeStart))),
          )
        }
        // The app that runs here can do more on a dead line than the browser, which would have to load it.
        const isKept = () => !dependencies.FirebaseConnectionService.online || wouldLoseWork()
        return new Promise<ReduxAction[]>((resolve) => {
          answerMissingCode(dependencies, {
            address,
            isSilent: isOnItsWay,
            retry: () =>
              isOnItsWay && !isKept()
                ? loadPageAnew(address)
                : resolve([stateGo(toState.name, toParams)]),
            toastOptions: { onClose: () => resolve([]) },
          })
        })
      }),
      mergeMap((actions) => actions),
      catchError(epicErrorHandler(logger, 'onMissingScreens')),
    ),
)
