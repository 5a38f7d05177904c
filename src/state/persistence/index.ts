export { createEngine, type StoredState } from './engine'
export { buildStateEngine, hasStoredState, readStoredState, type StatePath } from './state-engine'
export { stateVersionProp, versionReducer } from './state-version'
export {
  buildStatePersistence,
  loadStoredState,
  stateSaved,
  takeUpStoredWork,
} from './storage-middleware'
