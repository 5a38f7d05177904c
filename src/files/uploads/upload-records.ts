import { distinctUntilChanged, map, type Observable, Subject, startWith } from 'rxjs'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import type { PendingUploadRecord } from './pending-upload'
import type { FileDataCacheService } from './upload-store'

/** By the item that they are for. */
function groupRecords(records: readonly PendingUploadRecord[]) {
  const groups = new Map<string | undefined, PendingUploadRecord[]>()
  for (const record of records) {
    const group = groups.get(record.modelId)
    if (group) group.push(record)
    else groups.set(record.modelId, [record])
  }
  return groups
}

/** Whether it is the signed-in member's. */
export const isOwn = ({ user }: PendingUploadRecord) => !user || user === getSignedInUserId()

/** The uploads that are not done yet. A change replaces the record, so that views see it. */
export class UploadRecords {
  private readonly change$ = new Subject<void>()
  /** Built when they are first asked for after a change. */
  private groups: ReturnType<typeof groupRecords> | null = null

  constructor(private readonly store: FileDataCacheService) {}

  async init() {
    await this.store.init()
    // The app has ended meanwhile, and looks no more.
    for (const { key, isLocating } of this.getAllOfDevice())
      if (isLocating) this.change(key, { isLocating: false })
    this.tell()
  }

  add(fields: Omit<PendingUploadRecord, 'key'>) {
    const key = this.store.generateKey()
    this.put({ ...fields, key })
    this.store.flush()
    return key
  }

  get(key: number): PendingUploadRecord | undefined {
    return this.table[key]
  }

  /** May wait a moment to be stored. */
  change(key: number, changes: Partial<PendingUploadRecord>) {
    const record = this.get(key)
    if (record) this.put({ ...record, ...changes })
  }

  /** Tells once no restart undoes it. */
  changeForGood(key: number, changes: Partial<PendingUploadRecord>) {
    this.change(key, changes)
    return this.store.flush()
  }

  /** Tells once no restart brings it back. */
  remove(key: number) {
    delete this.table[key]
    this.store.updateFileCache(this.table)
    this.tell()
    return this.store.flush()
  }

  /** Those of the signed-in member: what others have left on the device waits until they return. */
  getAll() {
    return this.getAllOfDevice().filter(isOwn)
  }

  getAllOfDevice() {
    return Object.values(this.table)
  }

  getGroup(modelId: string | undefined) {
    this.groups ??= groupRecords(this.getAll())
    return this.groups.get(modelId) ?? []
  }

  size() {
    return this.getAll().length
  }

  /** Emits now and after each change. */
  watch<Value>(read: () => Value): Observable<Value> {
    return this.change$.pipe(startWith(undefined), map(read))
  }

  size$() {
    return this.watch(() => this.size()).pipe(distinctUntilChanged())
  }

  tell() {
    this.groups = null
    this.change$.next()
  }

  private get table() {
    return this.store.getFileCache()
  }

  private put(record: PendingUploadRecord) {
    this.table[record.key] = record
    this.store.updateFileCache(this.table)
    this.tell()
  }
}
