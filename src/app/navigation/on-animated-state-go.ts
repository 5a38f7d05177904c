import { catchError, map } from 'rxjs'
import { buildLogger } from '~/app/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { animatedStateGo, stateGo } from './router-actions'

const logger = buildLogger('epics')

/** Sets the direction of the next page change, then asks for the route in the same turn. */
export const onAnimatedStateGo = injectEpic(['$viewSwitcher'], (action$, _store, dependencies) =>
  action$.pipe(
    ofType(animatedStateGo),
    map(({ payload: { state, params, options, direction } }) => {
      dependencies.$viewSwitcher.nextDirection(direction)
      return stateGo(state, params, options)
    }),
    catchError(epicErrorHandler(logger, 'onAnimatedStateGo')),
  ),
)
