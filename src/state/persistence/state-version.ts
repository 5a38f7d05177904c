import { type Migration, migrate } from '~/core-utilities/storage'
import type { StoredState } from './engine'

declare module '~/state/root-state' {
  interface RootState {
    stateVersion: number
  }
}

export const stateVersionProp = 'stateVersion'

/** How a state that an earlier version of the app has stored becomes one of today. */
const MIGRATIONS: readonly Migration[] = []

const STATE_VERSION = MIGRATIONS.at(-1)?.version ?? 1

export const versionReducer = () => STATE_VERSION

export const toPresentState = (stored: StoredState) =>
  (migrate({ version: stored[stateVersionProp], data: stored }, MIGRATIONS) ?? {}) as StoredState
