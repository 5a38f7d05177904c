import { catchError, forkJoin, Observable, switchMap, takeUntil, timer } from 'rxjs'
import { buildLogger } from '~/app/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { blockClicks } from '~/platform/dialogs/click-block'
import { stateChangeStart } from '~/platform/router-store'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'

const logger = buildLogger('epics')

const SHORTEST = 500
const LONGEST = 2000

/** No tap reaches the page that is left, or lands by chance on the one that arrives. */
export const onNavBlockClicks: Epic = (action$) =>
  action$.pipe(
    ofType(stateChangeStart),
    switchMap(({ payload: { evt } }) => {
      // However the change ends: also one that the user refuses, or that goes nowhere.
      const end = evt.promise.then(
        () => {},
        () => {},
      )
      const block$ = new Observable<never>(() => blockClicks(LONGEST))
      return block$.pipe(takeUntil(forkJoin([timer(SHORTEST), end])))
    }),
    catchError(epicErrorHandler(logger, 'onNavBlockClicks')),
  )
