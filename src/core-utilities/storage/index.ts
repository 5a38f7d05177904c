export type { IndexedStore } from '~/platform/indexed-store'
export { AuthCacheService, authCacheService } from './auth-cache-service'
export { keepCopies } from './device-copies'
export { keepThroughWipes, memberKey, onWipeElsewhere, wipeDevice } from './device-wipe'
export { areDeviceWritesStopped, resumeDeviceWrites } from './device-writes'
export { withRoom } from './guarded-store'
export {
  asyncStorage,
  copyStorage,
  createIndexedStore,
  createRecentStore,
  type IndexedStoreSettings,
  localForageConfig,
} from './indexed-stores'
export { type PageStorage, pageStorage, tabStorage } from './page-storage'
export { type JsonStore, storage, storageProvider } from './storage'
export { noteStored, noteUnstored, unstoredReason$ } from './unstored-work'
export { type Migration, migrate } from './versioned-store'
