import type angular from 'angular'
import { removeStoredFile, toStoredAddress, toStoredPath } from '~/core-utilities/device-services'
import type { DeviceCache } from '~/core-utilities/persistent-cache'
import { storage } from '~/core-utilities/storage'
import { buildLogger } from '~/files/logger'
import { injectable } from '~/platform/services'
import { chooseDeletions, DELETION_STRATEGIES, type DeletionSettings } from './deletion-strategies'

const logger = buildLogger('local-files')

const CACHE_ID = 'file-data-cache'
const COUNTER_KEY = `${CACHE_ID}-COUNTER`
const HIGHEST_KEY = 65_535
const A_DAY = 24 * 3600 * 1000

interface LocalFileData {
  /** Of the upload, or whatever the file belongs to. */
  key?: unknown
  modelId?: string
  name?: string
  filename?: string
  fileUri?: string
  type?: string
  size?: number
}

export interface LocalFileRecord extends LocalFileData {
  /** Its own key here. */
  cacheId: number
  dateCreated: number
}

/** The app's folder moves with its updates, so the stored path leaves it out. */
const locate = (record: LocalFileRecord): LocalFileRecord => ({
  ...record,
  fileUri: record.fileUri && toStoredAddress(record.fileUri),
})

/**
 * Lists files that the app has copied to the phone and may delete at any time. What is still to be
 * uploaded does not belong here.
 */
export class LocalFileDataService {
  readonly DELETION_STRATEGY = DELETION_STRATEGIES
  readonly deletionSettings: DeletionSettings = {
    strategy: DELETION_STRATEGIES.DURATION,
    duration: A_DAY,
  }
  operationInProgress = false
  private counter: number

  constructor(private readonly cache: DeviceCache) {
    this.counter = this.readCounter()
  }

  size() {
    return Object.keys(this.cache.getAll?.() ?? {}).length
  }

  getFile(key: number | string) {
    const record = this.cache.get<LocalFileRecord>(`${key}`)
    return record && locate(record)
  }

  getAll() {
    return Object.values(this.cache.getAll?.() ?? {}).map((record) =>
      locate(record as LocalFileRecord),
    )
  }

  getByKey(modelId: string) {
    return this.getAll().filter((record) => record.modelId === modelId)
  }

  /** Keeps a member of the scope filled with the files of an item, or with all. */
  bindToScope(scope: angular.IScope, name: string, modelId?: string) {
    scope.$watch(
      () => this.size(),
      () => {
        const list = modelId ? this.getByKey(modelId) : this.getAll()
        Object.assign(scope, { [name]: list })
      },
    )
  }

  /** Gives the record's key. What has become too old goes, unless more files are being added. */
  addFile(data: LocalFileData = {}, addingMultiple = false) {
    const { key, modelId, name, filename, fileUri, type, size } = data
    const cacheId = this.generateKey()
    this.cache.put<LocalFileRecord>(`${cacheId}`, {
      cacheId,
      key,
      modelId,
      name,
      filename,
      fileUri: fileUri && toStoredPath(fileUri),
      type,
      size,
      dateCreated: Date.now(),
    })
    logger.debug(`FC.addFile key ${key} key ${cacheId}`)
    if (!addingMultiple) this.tidyUp()
    return cacheId
  }

  addFiles(list: readonly LocalFileData[]) {
    if (!Array.isArray(list)) {
      logger.error('LocalFileDataService.addFiles called with invalid arguments')
      return undefined
    }
    const keys = list.map((data) => this.addFile(data, true))
    this.tidyUp()
    return keys
  }

  /** One run at a time. The limits are always the service's own; only the strategy may differ. */
  async deleteExpiredFiles({ strategy }: { strategy: string } = this.deletionSettings) {
    if (this.operationInProgress) throw new Error('an operation is currently in progress')
    const files = this.getOrderedCache()
    if (!files.length) return null
    this.operationInProgress = true
    try {
      const chosen = chooseDeletions(files.reverse(), strategy, this.deletionSettings)
      return await Promise.all(chosen.map(({ cacheId }) => this.deleteFile(cacheId)))
    } finally {
      this.operationInProgress = false
    }
  }

  /** The newest first. */
  getOrderedCache() {
    return this.getAll()
      .map(({ dateCreated, size = 0, cacheId }) => ({ dateCreated, size, cacheId }))
      .sort((one, other) => other.dateCreated - one.dateCreated || other.cacheId - one.cacheId)
  }

  getTotalFileSize() {
    return this.getAll().reduce((total, { size = 0 }) => total + size, 0)
  }

  /** A file that cannot be removed keeps its record. */
  private async deleteFile(key: number) {
    await removeStoredFile(this.getFile(key)?.fileUri ?? '')
    this.cache.remove(`${key}`)
  }

  private tidyUp() {
    // It runs again with the next file.
    this.deleteExpiredFiles().catch(() => {})
  }

  private generateKey() {
    this.counter = this.counter < HIGHEST_KEY ? this.counter + 1 : 0
    storage.set(COUNTER_KEY, `${this.counter}`)
    return this.counter
  }

  private readCounter() {
    const stored = storage.get<string>(COUNTER_KEY)
    const counter = Number.parseInt(stored ?? '', 10)
    if (!Number.isNaN(counter)) return counter
    if (stored)
      console.error(
        `An error occurred attempting to read the PersistentUploaderService counter from local storage. Expected a number and received ${stored}`,
      )
    const next = Math.max(0, ...this.getAll().map(({ cacheId }) => cacheId)) + 1
    storage.set(COUNTER_KEY, `${next}`)
    return next
  }
}

export const buildLocalFileDataService = injectable(
  ['$persistentCacheFactory'],
  (caches) => new LocalFileDataService(caches.get(CACHE_ID) ?? caches(CACHE_ID)),
)

declare module '~/platform/services' {
  interface Services {
    LocalFileDataService: LocalFileDataService
  }
}
