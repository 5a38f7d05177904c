import { isRecord } from '~/core-utilities/is-record'
import type { IndexedStore } from '~/platform/indexed-store'
import { type LruStoreSettings, openLruStore } from './lru-store'

export interface Migration {
  version: number
  /** Gives the value in this version's form, or null to drop the entry. */
  onUpdate(value: unknown): unknown
}

export interface VersionedStoreSettings extends LruStoreSettings {
  /** In ascending order of version. */
  migrations?: readonly Migration[]
}

interface Entry {
  version?: number
  data: unknown
}

/** Brings {version, data}, or a bare value from before versions, to the latest form; null drops it. */
export function migrate(entry: unknown, migrations: readonly Migration[]) {
  let version = isRecord<Entry>(entry) && typeof entry.version === 'number' ? entry.version : 0
  let value = isRecord<Entry>(entry) ? entry.data : entry
  for (const migration of migrations) {
    if (migration.version <= version) continue
    version = migration.version
    value = migration.onUpdate(value)
  }
  return value ?? null
}

/** Keeps each value with its version, and brings older entries up to date at their first read. */
export function openVersionedStore(settings: VersionedStoreSettings): IndexedStore {
  const { migrations = [] } = settings
  const latestVersion = migrations.at(-1)?.version
  const store = openLruStore(settings)

  const setItem = async <Value>(key: string, value: Value) => {
    await store.setItem<Entry>(key, { version: latestVersion, data: value })
    return value
  }

  const readCurrent = async (key: string) => {
    const entry = await store.getItem(key)
    if (entry === null) return null
    if (isRecord<Entry>(entry) && entry.version === latestVersion) return entry.data ?? null
    const value = migrate(entry, migrations)
    if (value === null) await store.removeItem(key)
    // On a full disk the old entry stays, and is migrated again at the next read.
    else await setItem(key, value).catch(() => {})
    return value
  }

  return {
    ...store,
    setItem,
    getItem: <Value>(key: string) => readCurrent(key) as Promise<Value | null>,
  }
}
