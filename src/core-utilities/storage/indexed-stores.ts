import type { IndexedStore } from '~/platform/indexed-store'
import { openGuardedStore } from './guarded-store'
import { openVersionedStore, type VersionedStoreSettings } from './versioned-store'

interface CommonSettings {
  /** The database, which may hold several stores. */
  name: string
  storeName: string
  /** What the owner calls its present form; the database counts its own version by itself. */
  version?: number
  description?: string
}

export type IndexedStoreSettings =
  | (CommonSettings & { driver?: undefined })
  | (CommonSettings & VersionedStoreSettings & { driver: 'lruStorage' })

/** Makes a store of copies: whatever lies there may go when the device is full. */
export const createIndexedStore = (settings: IndexedStoreSettings): IndexedStore =>
  settings.driver === 'lruStorage'
    ? openVersionedStore(settings)
    : openGuardedStore(settings.name, settings.storeName, { holdsCopies: true })

export const localForageConfig = {
  name: 'OrlinProjects',
  version: 1,
  storeName: 'redux-storage',
  description: 'Cache application state tree',
}

type RecentStoreSettings = Omit<CommonSettings, 'name'> &
  Pick<VersionedStoreSettings, 'migrations' | 'cacheSize'>

/** For what the app has shown last, so many entries of it: they show at once, also without a network. */
export const createRecentStore = (settings: RecentStoreSettings) =>
  createIndexedStore({
    name: localForageConfig.name,
    version: 1,
    driver: 'lruStorage',
    lruIndex: `${settings.storeName}-idx`,
    ...settings,
  })

/** Copies of lists and records, however many were open. */
export const copyStorage = createIndexedStore({
  name: localForageConfig.name,
  storeName: 'redux-storage-copies',
})

/**
 * The one store that is never emptied for others. It holds what members have entered and the server does
 * not have yet, and whatever else must outlive the page.
 */
export const asyncStorage = openGuardedStore(localForageConfig.name, localForageConfig.storeName, {
  holdsCopies: false,
})
