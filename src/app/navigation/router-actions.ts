/*
 * Builds the actions that change the page with an animated direction, and passes on the router's
 * plain ones, so that callers find both here. The creators for the single directions share one
 * action type and differ only in the `direction` they put into the payload.
 */
import type { ViewDirection } from '~/platform/pages/view-switcher'
import type { RouteParams } from '~/platform/router-store'
import { makeActionCreator } from '~/state/action'

export { BY_ITSELF, stateGo } from '~/platform/router-store'
export {
  RouterStateError,
  type StateLoadErrorPayload,
  stateLoadError,
} from '~/state/items/state-load-error'

/**
 * Each key equals its value, so the type taken from the keys below also fits the values.
 */
export const ViewSwitcherDirection = {
  back: 'back',
  forward: 'forward',
  enter: 'enter',
  exit: 'exit',
  swap: 'swap',
} as const satisfies Record<string, ViewDirection>

export type ViewSwitcherDirection = keyof typeof ViewSwitcherDirection

export interface AnimatedStateGoToPayload {
  state: string
  params?: RouteParams
  /** Of the router, such as `BY_ITSELF`. */
  options?: object
}

export interface AnimatedStateGoPayload extends AnimatedStateGoToPayload {
  direction: ViewSwitcherDirection
}

const PREFIX = '@@uiRouter'

export const animatedStateGo = makeActionCreator<AnimatedStateGoPayload>(
  `${PREFIX}/ANIMATED_STATE_GO`,
)

/**
 * For example, `stateGoBack({ state: 'app.settings' })` gives an animated action with that state
 * and the direction 'back'.
 */
const goIn = (direction: ViewSwitcherDirection) => (payload: AnimatedStateGoToPayload) =>
  animatedStateGo({ direction, ...payload })

export const stateGoForward = goIn('forward')
export const stateGoBack = goIn('back')
export const stateGoEnter = goIn('enter')
export const stateGoExit = goIn('exit')
export const stateGoSwap = goIn('swap')
