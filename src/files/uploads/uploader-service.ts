import type angular from 'angular'
import {
  distinctUntilChanged,
  filter,
  firstValueFrom,
  map,
  type Observable,
  type Observer,
  takeUntil,
} from 'rxjs'
import { getShownId } from '~/app/model/choices'
import { getUserId } from '~/auth/selectors'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { areDeviceWritesStopped } from '~/core-utilities/storage'
import type { FileData } from '~/core-utilities/streams/read-as-data-url'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { digestSoon } from '~/domain/realtime/digest-soon'
import type { LocalFile } from '~/files/domain/file-url-cache'
import { buildLogger } from '~/files/logger'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { getLeaveQuestion } from './leave-question'
import { leaveFiles, takeUpFiles } from './left-files'
import {
  type NewUpload,
  PENDING,
  type PendingUploadRecord,
  type PendingUploadsResult,
  UPLOADED,
} from './pending-upload'
import { ServerReach } from './server-reach'
import { UploadFiles } from './upload-files'
import { UploadNotes } from './upload-notes'
import { UploadRecords } from './upload-records'
import { UploadRunner } from './upload-runner'

const logger = buildLogger('uploads')

export const NEEDS = [
  '$exceptionHandler',
  '$ngRedux',
  '$popup',
  '$settings',
  '$translate',
  'DeviceServices',
  'EventBus',
  'FileDomain',
  'FileUrlCache',
  'FirebaseConnectionService',
  'FirebaseQueueService',
  'NotificationService',
  'fileDataCacheService',
] as const

export type UploaderNeeds = Pick<Services, (typeof NEEDS)[number]>

const isList = (value: unknown): value is ArrayLike<File> =>
  typeof (value as ArrayLike<File> | null)?.length === 'number'

const isSame = (one: PendingUploadsResult, other: PendingUploadsResult) =>
  one.files.length === other.files.length &&
  one.files.every((record, index) => record === other.files[index]) &&
  one.meta.hasInProgress === other.meta.hasInProgress &&
  one.meta.hasPending === other.meta.hasPending

/** The queue through which every file leaves the device. */
export class PersistentUploaderService {
  static readonly SERVICE_NAME = 'PersistentUploaderService'

  protected readonly records: UploadRecords
  protected readonly files: UploadFiles
  protected readonly notes: UploadNotes
  protected readonly runner: UploadRunner
  protected readonly server: ServerReach
  private takenUp?: Promise<void>

  constructor(protected readonly services: UploaderNeeds) {
    const { $ngRedux, FileUrlCache } = services
    this.records = new UploadRecords(services.fileDataCacheService)
    this.files = new UploadFiles(FileUrlCache)
    this.notes = new UploadNotes(
      services,
      this.records,
      (key) => this.upload(key),
      (key) => this.removeFile(key),
    )
    this.server = new ServerReach($ngRedux, services.FirebaseConnectionService)
    this.runner = new UploadRunner({
      records: this.records,
      files: this.files,
      notes: this.notes,
      server: this.server,
      services,
      remove: (key) => this.removeFile(key),
    })
    window.addEventListener('beforeunload', (event) => this.askToStay(event))
  }

  async init() {
    await this.records.init()
    const userId$ = this.services.$ngRedux.state$.pipe(map(getUserId), distinctUntilChanged())
    userId$.subscribe((userId) => {
      if (userId) {
        this.notes.removeOthers()
        this.takenUp = this.takeUp(userId).catch((err) =>
          logger.error({ err }, 'Files were left behind'),
        )
      }
      this.records.tell()
    })
    this.server.isReached$.subscribe((isReached) => isReached && this.runner.goOn())
  }

  /** Gives the upload's key. It starts nothing: `upload` does. */
  addFile(file: File, data: NewUpload) {
    // Such as that of a record which lacks its parents: it could never be sent.
    if (typeof data.path !== 'string')
      throw new Error('PersistentUploaderService: no path to upload to')
    const { modelId, usage, onSuccess, onSuccessLocals, name, filename, path, bucket } = data
    const owner = this.getOwner()
    const now = Date.now()
    const key = this.records.add({
      modelId,
      usage,
      onSuccess,
      onSuccessLocals,
      name,
      filename,
      path,
      bucket,
      fileUri: data.fileUri,
      metadata: data.metadata,
      isLocating: data.isLocating,
      chosenAt: data.chosenAt,
      user: data.user ?? owner.user,
      org: data.org ?? owner.org,
      type: file.type,
      size: file.size,
      uploadStatus: PENDING,
      lastUpdated: now,
      dateCreated: now,
    })
    this.files.set(key, file)
    this.notes.add(key)
    return key
  }

  /** With one record for all files, or a list with one for each. */
  addFiles(files: ArrayLike<File>, data: NewUpload | NewUpload[]) {
    const isPaired = Array.isArray(data) && isList(files) && data.length === files.length
    if (isList(files) && (isPaired || (data && !Array.isArray(data))))
      return Array.from(files, (file, index) =>
        this.addFile(file, isPaired ? (data[index] as NewUpload) : (data as NewUpload)),
      )
    logger.error('PersistentUploader.addFiles called with invalid arguments')
    return undefined
  }

  /** What becomes known of a picture after it was taken. */
  addMetadata(key: number, metadata: object) {
    const known = this.records.get(key)?.metadata
    this.records.changeForGood(key, { metadata: { ...metadata, ...known }, isLocating: false })
  }

  /** Starts an upload or gives it its turn. Rejects when it has to wait for a network. */
  upload(key: number) {
    const started = this.start(key)
    // Not everybody waits for it, and its note tells of a failure.
    started.catch(() => {})
    return started
  }

  /** Whether a file would be sent on the line that there is. */
  canSend() {
    return this.server.isReached
  }

  /** Settles once all is here that the member has left on the device. */
  async whenTakenUp() {
    await this.services.fileDataCacheService.init()
    await this.takenUp
  }

  /**
   * Has it tried, unless it goes on by itself, and settles once the file is in its place or only another try can
   * help. Whoever asks tries again: a failure is no news then.
   */
  async finish(key: number) {
    const watch = (isOver: (record: PendingUploadRecord) => boolean) =>
      firstValueFrom(
        this.records
          .watch(() => this.records.get(key))
          .pipe(filter((record) => !record || isOver(record))),
      )
    const endQuiet = this.notes.keepQuiet(key)
    // Once it is known where a photo was taken, it starts by itself.
    const record = await watch(({ isLocating }) => !isLocating)
    if (record && this.runner.isIdle(record)) await this.upload(key).catch(() => {})
    await watch((record) => this.runner.isIdle(record))
    endQuiet()
  }

  /** It stops no running transfer. Tells whether the removal is stored. */
  removeFile(key: number) {
    this.files.delete(key)
    return this.records.remove(key)
  }

  getFile(key: number) {
    return this.files.get(key)
  }

  getFileData(key: number) {
    return this.records.get(key)
  }

  /** The uploads of one item. */
  getByKey(modelId: string): PendingUploadsResult {
    const files = this.records.getGroup(modelId)
    return {
      files,
      meta: {
        hasInProgress: files.some(
          (record) => record.uploadStatus !== PENDING || !this.runner.isIdle(record),
        ),
        hasPending: files.some((record) => this.runner.isIdle(record)),
      },
    }
  }

  /** Hundreds of items may listen, and each upload concerns but one of them. */
  getByKey$(modelId: string) {
    return this.records.watch(() => this.getByKey(modelId)).pipe(distinctUntilChanged(isSame))
  }

  getTotalByKey(modelId: string) {
    return this.records.getGroup(modelId).length
  }

  getAll() {
    return this.records.getAll()
  }

  getAll$() {
    return this.records.watch(() => this.getAll())
  }

  size() {
    return this.records.size()
  }

  size$() {
    return this.records.size$()
  }

  subscribeToSize(scope: angular.IScope, observer: Partial<Observer<number>>) {
    this.size$().pipe(untilLeft(scope)).subscribe(observer)
  }

  /** Keeps a list of the scope, or of its controller, filled with the uploads of an item or with all. */
  bindToScope(scope: angular.IScope, name: string, modelId?: string, controllerAs?: string) {
    const members = scope as unknown as Record<string, unknown>
    const target = (controllerAs ? members[controllerAs] : members) as Record<string, unknown>
    const list: PendingUploadRecord[] = []
    target[name] = list
    const uploads$ = this.records.watch(() =>
      modelId ? this.records.getGroup(modelId) : this.getAll(),
    )
    uploads$
      .pipe(untilLeft(scope))
      .subscribe((uploads) => digestSoon(scope, () => list.splice(0, list.length, ...uploads)))
  }

  getFileUrlData(key: number) {
    return this.services.FileUrlCache.get(key)
  }

  addFileUrlData(key: number, data: LocalFile) {
    this.services.FileUrlCache.put(key, data)
  }

  /** The file with an address that shows it; null when the device no longer has it. */
  getReadAsDataURL$(key: number): Observable<FileData | null> {
    return this.files.read$(key)
  }

  /** What has gone from the queue is taken for uploaded. */
  isUploaded(key: number) {
    const record = this.records.get(key)
    return !record || record.uploadStatus === UPLOADED
  }

  getUploadPromise(key: number) {
    return this.runner.getAttempt(key)
  }

  /** Each attempt, from the one that is running now. */
  getUploadPromise$(key: number) {
    return this.records
      .watch(() => this.runner.getAttempt(key))
      .pipe(
        distinctUntilChanged(),
        filter((attempt) => attempt !== undefined),
      )
  }

  getUploadProgressObservable(key: number) {
    return this.runner.getAttempt(key)?.uploadProgress ?? null
  }

  onUploadComplete(key: number, record: PendingUploadRecord) {
    return this.runner.onUploadComplete(key, record)
  }

  $$reloadFile(key: number, file: File) {
    this.files.set(key, file)
  }

  /** Keeps the signed-in member's uploads on the device when the page goes to somebody else. */
  async leave() {
    await leaveFiles(this)
  }

  /** Goes on with what the member has left. */
  protected async takeUp(userId: string) {
    await takeUpFiles(this, userId)
  }

  /** Whose an upload is that is made now. */
  protected getOwner() {
    const org = getShownId(this.services.$ngRedux.getState(), 'organization')
    return { user: getSignedInUserId(), org }
  }

  protected start(key: number): Promise<unknown> {
    return this.runner.start(key)
  }

  /** All that is lost, or cut off, when the page goes. */
  protected countAtRisk() {
    return this.records.getAllOfDevice().length
  }

  private askToStay(event: BeforeUnloadEvent) {
    const count = this.countAtRisk()
    // After a logout the page has to go.
    if (!count || areDeviceWritesStopped()) return undefined
    const text = getLeaveQuestion(count)
    event.preventDefault()
    event.returnValue = text
    return text
  }
}

const untilLeft = <Value>(scope: angular.IScope) =>
  takeUntil<Value>(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY))
