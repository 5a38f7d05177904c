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

export function toPresentState(stored: StoredState) {
  const version = stored[stateVersionProp]
  const present = (migrate({ version, data: stored }, MIGRATIONS) ?? {}) as StoredState
  return version === undefined ? present : { ...present, [stateVersionProp]: STATE_VERSION }
}
