import { combineReducers, type Reducer } from 'redux'
import { model } from '~/app/model/reducers'
import { authReducers } from '~/auth'
import { buildLogger } from '~/core-utilities/logging/logger'
import { ROUTER_NAME, type RouterState, routerReducer } from '~/platform/router-store'
import { stateVersionProp, versionReducer } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { SERVER_STATUS_STATE, serverStatus } from '~/state/server/server-status'
import { userReducers } from '~/user'

declare module '~/state/root-state' {
  interface RootState {
    router: RouterState
  }
}

const logger = buildLogger('globals/rootReducer')

/** The slices of all features; each feature adds its own. */
export const baseRootReducer = combineReducers({
  [ROUTER_NAME]: routerReducer,
  [stateVersionProp]: versionReducer,
  settings: combineReducers({ [SERVER_STATUS_STATE]: serverStatus }),
  model,
  ...authReducers,
  ...userReducers,
}) as unknown as Reducer<RootState>

export const rootReducer: Reducer<RootState> = (state, action) => {
  try {
    return baseRootReducer(state, action)
  } catch (err) {
    logger.error({ err }, 'Error occurred in reducer')
    throw err
  }
}
