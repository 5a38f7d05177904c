import { buildStateEngine, buildStatePersistence } from '~/state/persistence'
import { gather } from './features'

export const engine = buildStateEngine(gather(({ storedPaths }) => storedPaths))

export const { loadState, storageMiddleware } = buildStatePersistence(engine)
