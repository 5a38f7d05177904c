import { distinctUntilChanged, filter, map, type Observable } from 'rxjs'
import { type RouterState, stateChangeSuccess } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'

type ViewState = Pick<RouterState, 'currentState'>

/** Whether one of the named route states is on screen. */
export const isInView = ({ currentState }: ViewState, stateNames: readonly string[]) =>
  stateNames.includes(currentState.name)

export const isInViewCurried = (stateNames: readonly string[]) => (router: ViewState) =>
  isInView(router, stateNames)

/** The finished route changes that lead to one of the named states. */
export const onEnterView = (action$: Observable<ReduxAction>, stateNames: readonly string[]) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    filter(({ payload }) => isInView(payload, stateNames)),
  )

/** The finished route changes that lead away from one of the named states. */
export const onLeaveView = (action$: Observable<ReduxAction>, stateNames: readonly string[]) =>
  action$.pipe(
    ofType(stateChangeSuccess),
    filter(({ payload: { prevState } }) => isInView({ currentState: prevState }, stateNames)),
  )

/** The route's parameters, for as long as one of the named states is on screen. */
export const getStateParamsInView$ = (
  state$: Observable<RootState>,
  stateNames: readonly string[],
) =>
  state$.pipe(
    filter(({ router }) => isInView(router, stateNames)),
    map(({ router }) => router.currentParams),
    distinctUntilChanged(),
  )
