/*
 * Follows each successful page change to the title of the new page, translates it and writes it to
 * the document.
 */
import { catchError, filter, map, switchMap, tap } from 'rxjs'
import { buildLogger } from '~/app/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { stateChangeSuccess } from '~/platform/router-store'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'

const logger = buildLogger('epics')

/** Names the document after the page that was entered; a page without a title leaves the name. */
export const onLocationChange = injectEpic(['$translate'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    map(({ payload }) => payload.currentState.title),
    filter((title) => Boolean(title)),
    switchMap((title = '') => {
      // A newer title ends the wait for an older one, so translations that load late cannot bring
      // back the name of a page already left.
      const { $translate } = dependencies
      // The text is looked up only once `loaded$` emits, and again each time it does.
      return $translate.loaded$.pipe(map(() => $translate.text(title)))
    }),
    tap((title) => {
      document.title = title
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onLocationChange')),
  ),
)
