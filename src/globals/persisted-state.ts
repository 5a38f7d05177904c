/*
 * Builds one storage engine from the stored paths of all features, and the loading and saving
 * around it.
 */
import { findDeviceOwner } from '~/auth/store/stored-sign-in'
import { buildStateEngine, buildStatePersistence } from '~/state/persistence'
import { gather } from './features'

export const engine = buildStateEngine(
  gather(({ storedPaths }) => storedPaths),
  findDeviceOwner,
)

export const { loadState, storageMiddleware } = buildStatePersistence(engine)
