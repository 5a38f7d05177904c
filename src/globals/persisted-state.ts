import { buildStateEngine, buildStatePersistence, type StatePath } from '~/state/persistence'

/** The parts of the state that outlive the page; each feature adds its own `storageWhitelist`. */
const storageWhitelist: readonly StatePath[] = [
  ['settings', 'trackLocation'],
  ['timers', 'activeTimers'],
]

export const engine = buildStateEngine(storageWhitelist)

export const { loadState, storageMiddleware } = buildStatePersistence(engine)
