import { Subject } from 'rxjs'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { toStoredAddress, toStoredPath } from '~/core-utilities/device-services'
import { isRecord } from '~/core-utilities/is-record'
import { onPageHide } from '~/core-utilities/page-life'
import {
  type AuthCacheService,
  keepThroughWipes,
  noteStored,
  noteUnstored,
} from '~/core-utilities/storage'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { buildLogger } from '~/files/logger'
import { PHONE_EVENTS } from '~/platform/phone-bridge'
import { injectable, type Services } from '~/platform/services'
import { readOlderUploads } from './older-uploads'
import { PENDING, type PendingUploadRecord, UPLOADING, type UploadTable } from './pending-upload'

const logger = buildLogger('uploads')

const COUNTER_KEY = 'fileDataCacheService_COUNTER'
const FILES_KEY = 'fileDataCacheService_FILES'
/** Stands beside the table and tells which of its two copies is the later one. */
const REVISION_KEY = 'fileDataCacheService_REVISION'
/** Uploads from a run that could not read the stored ones: they wait here to join them. */
const UNMERGED_FILES_KEY = 'fileDataCacheService_UNMERGED_FILES'

/** The next member begins with what others could not send yet. */
const LASTING_KEYS = [FILES_KEY, COUNTER_KEY, REVISION_KEY, UNMERGED_FILES_KEY]

/** Of the unsent work, as the device knows it. */
const PART = 'uploads'

const LONGEST_READ = 30_000
const WRITE_PAUSE = 1000

LASTING_KEYS.forEach(keepThroughWipes)

const inTime = <Value>(answer: Promise<Value>) => {
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The device does not answer')), LONGEST_READ)
  })
  return Promise.race([answer, limit]).finally(() => clearTimeout(timer))
}

const moveFile = (record: PendingUploadRecord, convert: (path: string) => string) =>
  record.fileUri ? { ...record, fileUri: convert(record.fileUri) } : record

const toStored = (files: UploadTable): UploadTable =>
  Object.fromEntries(
    Object.entries(files).map(([key, record]) => [key, moveFile(record, toStoredPath)]),
  )

/** A move that was cut off leaves the same upload in two tables. */
const isSame = (one: PendingUploadRecord, other: PendingUploadRecord) =>
  one.path === other.path && one.dateCreated === other.dateCreated

/**
 * Keeps the uploads of a phone on the device until they are done, and hands out their keys. In the
 * browser both live as long as the page.
 */
export class FileDataCacheService {
  static readonly SERVICE_NAME = 'fileDataCacheService'
  static readonly COUNTER_KEY = COUNTER_KEY
  static readonly FILES_KEY = FILES_KEY

  private counter = 0
  private files: UploadTable = {}
  private revision = 0
  private initialized?: Promise<void>
  private initComplete = false
  private flushing?: Promise<boolean>
  private writes = 0
  /** False as long as writing the table could replace uploads that nobody has read. */
  private isTableRead = false
  private readonly counter$ = new Subject<void>()
  private readonly files$ = new Subject<void>()

  constructor(
    private readonly cache: AuthCacheService,
    private readonly $persistentCacheFactory: Services['$persistentCacheFactory'],
  ) {
    if (!isPhoneBuild()) return
    const flush = () => this.flush()
    this.files$.pipe(throttleEnds(WRITE_PAUSE)).subscribe(flush)
    this.counter$.pipe(throttleEnds(WRITE_PAUSE)).subscribe(() =>
      // The stored uploads, too, tell the next start which keys are taken.
      this.storeCounter().catch(() => {}),
    )
    document.addEventListener(PHONE_EVENTS.PAUSE, flush)
    onPageHide(flush)
  }

  /** Uploads may be added before it has ended. */
  init() {
    this.initialized ??= this.load()
    return this.initialized
  }

  waitForInitialization() {
    return this.initialized
  }

  isInitialized() {
    return this.initComplete
  }

  /** Whether all stored uploads are known: otherwise some may come back at the next start. */
  isComplete() {
    return this.initComplete && this.isTableRead
  }

  /** The live table: its owner changes it, and then tells so. */
  getFileCache() {
    return this.files
  }

  generateKey() {
    this.counter += 1
    this.counter$.next()
    return this.counter
  }

  /** The change may wait a moment to be written. */
  updateFileCache(files: UploadTable) {
    this.files = files
    this.files$.next()
  }

  /** Writes the table at once: many changes made in one go cost one write. Tells whether it worked. */
  flush() {
    this.flushing ??= Promise.resolve().then(() => {
      this.flushing = undefined
      return isPhoneBuild() ? this.write() : true
    })
    return this.flushing
  }

  /** Undoes what no restart leaves standing: notes, and uploads on their way. */
  static validateCacheIntegrity(files: UploadTable) {
    for (const record of Object.values(files)) {
      if (!isRecord(record)) continue
      delete record.noteId
      if (record.uploadStatus === UPLOADING) record.uploadStatus = PENDING
    }
    return files
  }

  private async load() {
    if (isPhoneBuild()) await this.readStored()
    this.initComplete = true
  }

  private async readStored() {
    const { cache } = this
    const read = <Value>(key: string) => inTime(cache.getItem<Value>(key)).catch(() => null)
    const [table, counter, unmerged] = await Promise.all([
      this.readTable(),
      read<number>(FileDataCacheService.COUNTER_KEY),
      read<UploadTable>(UNMERGED_FILES_KEY),
    ])
    const isJoined = unmerged !== null || this.size() > 0
    const older = this.isTableRead ? readOlderUploads(this.$persistentCacheFactory) : null
    this.join([table ?? older?.files ?? {}, unmerged ?? {}], counter ?? older?.counter ?? 0)
    if (!this.isTableRead || !(older || isJoined)) return
    try {
      await Promise.all([this.storeTable(), this.storeCounter()])
      older?.remove()
      if (isJoined) await cache.removeItem(UNMERGED_FILES_KEY)
    } catch (err) {
      // They are still where they were, and join again at the next start.
      logger.warn({ err }, 'Stored uploads could not be moved')
    }
  }

  /** Takes the later copy of the table, or the one that can be read. */
  private async readTable() {
    const tables = this.cache.getCopies<UploadTable>(FileDataCacheService.FILES_KEY)
    const revisions = this.cache.getCopies<number>(REVISION_KEY)
    const localRevision = revisions.local ?? 0
    try {
      const [table, revision] = await inTime(Promise.all([tables.indexed, revisions.indexed]))
      this.isTableRead = true
      this.revision = Math.max(localRevision, revision ?? 0)
      const isLocalLater = localRevision > (revision ?? 0)
      return isLocalLater ? (tables.local ?? table) : (table ?? tables.local)
    } catch (err) {
      logger.warn({ err }, 'The pending uploads could not be read from the indexed store')
      this.isTableRead = tables.local !== null
      this.revision = localRevision
      return tables.local
    }
  }

  /** What this page has added meanwhile keeps its keys; the stored uploads make room. */
  private join(tables: readonly UploadTable[], counter: number) {
    const stored = tables
      .flatMap((table) => Object.entries(FileDataCacheService.validateCacheIntegrity(table)))
      .filter(([, record]) => isRecord(record))
      .map(([key, record]) => ({ ...moveFile(record, toStoredAddress), key: Number(key) }))
    const keys = [...stored, ...Object.values(this.files)].map(({ key }) => key)
    this.counter = Math.max(this.counter, counter, ...keys)
    for (const record of stored) {
      if (Object.values(this.files).some((other) => isSame(other, record))) continue
      const key = record.key in this.files ? this.generateKey() : record.key
      this.files[key] = { ...record, key }
    }
  }

  private size() {
    return Object.keys(this.files).length
  }

  private async storeTable() {
    const table = toStored(this.files)
    if (!this.isTableRead) return this.cache.setItem(UNMERGED_FILES_KEY, table)
    this.revision = Math.max(this.revision + 1, Date.now())
    // The mark comes last: a copy that lacks this table must not count as the later one.
    return this.cache.setItems({ [FILES_KEY]: table, [REVISION_KEY]: this.revision })
  }

  private async storeCounter() {
    if (this.isTableRead) await this.cache.setItem(FileDataCacheService.COUNTER_KEY, this.counter)
  }

  private async write() {
    this.writes += 1
    const turn = this.writes
    const err = await this.storeTable().catch((error) => error)
    if (err) logger.warn({ err }, 'The pending uploads could not be stored')
    // A later one brings all that this one does, and may end first.
    if (turn === this.writes)
      if (err) noteUnstored(PART, err, () => this.flush())
      else noteStored(PART)
    return !err
  }
}

export const buildFileDataCacheService = injectable(
  ['authCacheService', '$persistentCacheFactory'],
  (authCacheService, $persistentCacheFactory) =>
    new FileDataCacheService(authCacheService, $persistentCacheFactory),
)

declare module '~/platform/services' {
  interface Services {
    fileDataCacheService: FileDataCacheService
  }
}
