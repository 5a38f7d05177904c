/*
 * Passes each request for a record's page on to the navigator service, where a newer request takes
 * the place of one still running.
 */
import { catchError, defer, EMPTY, filter, switchMap } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { navToEntity } from './actions'
import { buildLogger } from './logger'

const logger = buildLogger('epics')

/** Any component may ask for the page of a record. */
export const onNavToEntity = injectEpic(['appNavigatorService'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(navToEntity),
    switchMap(({ payload }) =>
      defer(() => dependencies.appNavigatorService.goToLink(payload)).pipe(
        catchError((err) => {
          // Caught inside the switchMap, so a failed navigation ends alone and later requests are
          // still served. Thanks to defer, a synchronous throw lands here as well.
          logger.error({ err }, 'onNavToEntity')
          return EMPTY
        }),
      ),
    ),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onNavToEntity')),
  ),
)
