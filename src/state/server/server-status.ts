/*
 * Holds what the latest ping action said about the server, for whoever asks `getIsOnline`. The
 * start of a ping only marks it as under way, so `isOnline` keeps its old answer until a success
 * or an error comes.
 */
import { isWebBuild } from '~/core-utilities/build-target'
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import type { RootState } from '~/state/root-state'
import { pingServer, pingServerError, pingServerSuccess } from './ping-actions'

export const SERVER_STATUS_STATE = 'serverStatus'

export interface ServerStatusState {
  /** The last ping reached the server. */
  isOnline: boolean
  isFetching: boolean
}

export interface SettingsState {
  [SERVER_STATUS_STATE]: ServerStatusState
}

declare module '~/state/root-state' {
  interface RootState {
    settings: SettingsState
  }
}

/**
 * Before the first ping a web build counts as reachable; any other build counts as out of reach
 * until a `pingServerSuccess`.
 */
const INITIAL_STATE: ServerStatusState = { isOnline: isWebBuild(), isFetching: false }

const reduce = reduceCases<ServerStatusState>([
  on(pingServer, (state) => ({ ...state, isFetching: true })),
  on(pingServerSuccess, (state) => ({ ...state, isFetching: false, isOnline: true })),
  on(pingServerError, (state) => ({ ...state, isFetching: false, isOnline: false })),
])

export const serverStatus = (
  state: ServerStatusState = INITIAL_STATE,
  action: ReduxAction,
): ServerStatusState => reduce(state, action)

export const getIsOnline = ({ settings }: RootState) => settings[SERVER_STATUS_STATE].isOnline
