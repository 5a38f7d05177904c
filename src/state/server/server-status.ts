import { isWebBuild } from '~/core-utilities/build-target'
import type { ReduxAction } from '~/state/action'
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

const INITIAL_STATE: ServerStatusState = { isOnline: isWebBuild(), isFetching: false }

const CHANGES: Record<string, Partial<ServerStatusState>> = {
  [pingServer.TYPE]: { isFetching: true },
  [pingServerSuccess.TYPE]: { isFetching: false, isOnline: true },
  [pingServerError.TYPE]: { isFetching: false, isOnline: false },
}

export const serverStatus = (
  state: ServerStatusState = INITIAL_STATE,
  { type }: Pick<ReduxAction, 'type'>,
): ServerStatusState => {
  const change = CHANGES[type]
  return change ? { ...state, ...change } : state
}
