import { filter, firstValueFrom } from 'rxjs'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { getFailureMessage, getRetryDelay, isFinal, judgeFailure } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { GlobalEvents } from '~/core-utilities/misc'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { getFileId } from '~/files/file-kinds'
import type { UploadAttempt, UploadResult } from '~/files/gateway/gateway-service'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { PENDING, type PendingUploadRecord, UPLOADED, UPLOADING } from './pending-upload'
import type { ServerReach } from './server-reach'
import { runSuccessAction } from './success-action'
import type { UploadFiles } from './upload-files'
import type { UploadNotes } from './upload-notes'
import { isOwn, type UploadRecords } from './upload-records'

/** So many transfers run side by side. */
const getMostTransfers = () => (isPhoneBuild() ? 4 : 14)

interface Parts {
  records: UploadRecords
  files: UploadFiles
  notes: UploadNotes
  server: ServerReach
  services: Pick<Services, '$exceptionHandler' | 'EventBus' | 'FileDomain' | 'FirebaseQueueService'>
  /** Called when an upload is done. */
  remove(key: number): void
}

/** Stands for an attempt that could not even begin. */
function failAttempt(error: unknown): UploadAttempt {
  const uploadProgress = new Promise<never>(() => {})
  const failed = Promise.reject<UploadResult>(error)
  return Object.assign(failed, { uploadComplete: failed, uploadProgress })
}

/** Its status is about the file, and not about what the file is for. */
const getStorageMessage = (error: unknown): MessageKey =>
  getErrorStatus(error) === 413
    ? 'files.uploads.too.large.message'
    : 'files.uploads.refused.message'

/** On a phone its member says when a file is sent. Once it is stored, it finds its place in any case. */
const goesOnByItself = ({ fileId, refusal }: PendingUploadRecord) =>
  !refusal && (!isPhoneBuild() || fileId !== undefined)

/**
 * Takes uploads to their end: the file into the storage, a few side by side, and then into its place.
 * What has once been stored is not sent again.
 */
export class UploadRunner {
  private readonly attempts = new Map<number, UploadAttempt>()
  private readonly finishing = new Map<number, Promise<void>>()
  /** In the order of their turns. */
  private readonly waiting = new Set<number>()
  /** Those of the waiting that have failed a moment ago. */
  private readonly resting = new Set<number>()
  /** How often each has failed. */
  private readonly failures = new Map<number, number>()
  /** Those that the storage has refused before. */
  private readonly refused = new Set<number>()

  constructor(private readonly parts: Parts) {}

  getAttempt(key: number) {
    return this.attempts.get(key)
  }

  countAttempts() {
    return this.attempts.size
  }

  /** Nothing moves it until somebody tries it again. */
  isIdle({ key }: PendingUploadRecord) {
    return !this.waiting.has(key) && !this.attempts.has(key) && !this.finishing.has(key)
  }

  start(key: number): Promise<unknown> {
    const { records, notes, server } = this.parts
    if (records.get(key)?.refusal) records.change(key, { refusal: undefined })
    const record = records.get(key)
    if (!record)
      return Promise.reject(new Error(`PersistentUploaderService: key ${key} not found!`))
    const running = this.attempts.get(key) ?? this.finishing.get(key)
    if (running) return running
    if (!server.isConnected) {
      if (goesOnByItself(record)) this.wait(key)
      notes.tellWaiting(key)
      return Promise.reject(
        new Error(
          'PersistentUploaderService: offline or low speed connection, cannot upload right now',
        ),
      )
    }
    if (record.fileId) return this.resume(record)
    if (this.attempts.size < getMostTransfers()) return this.send(record)
    this.wait(key)
    return Promise.resolve(null)
  }

  /** Goes on with all that needs nobody to try it again. */
  goOn() {
    this.resting.clear()
    for (const record of this.parts.records.getAll())
      if (goesOnByItself(record) && this.isIdle(record)) this.wait(record.key)
    this.startWaiting()
  }

  /** What follows once a file is stored: it is put into its place, and its record goes. */
  onUploadComplete(key: number, record: PendingUploadRecord) {
    return (result: UploadResult) => {
      const { records, files } = this.parts
      const fileId = getFileId(result)
      const isStored = records.changeForGood(key, { uploadStatus: UPLOADED, fileId })
      files.handOver(key, fileId)
      const finished = this.finish(record, result, isStored)
      this.endAttempt(key)
      return finished
    }
  }

  /** Keeps it with the reason until its member tries it again or gives it up. */
  refuse(key: number, refusal: string) {
    this.parts.records.changeForGood(key, { refusal, uploadStatus: PENDING })
    this.parts.notes.tellFailure(key)
  }

  private wait(key: number) {
    this.waiting.add(key)
    this.parts.records.tell()
  }

  private startWaiting() {
    const { records, server } = this.parts
    for (const key of [...this.waiting]) {
      if (!server.isReached) return
      const record = records.get(key)
      if (record && !isOwn(record)) continue
      const isFull = this.attempts.size >= getMostTransfers() && record && !record.fileId
      if (isFull || this.resting.has(key)) continue
      this.waiting.delete(key)
      // Its note tells of a failure.
      if (record) this.start(key).catch(() => {})
    }
  }

  /** Has it go on by itself, later after each failure. */
  private rest(key: number) {
    const failures = (this.failures.get(key) ?? 0) + 1
    this.failures.set(key, failures)
    this.resting.add(key)
    this.wait(key)
    this.parts.notes.tellWaiting(key)
    setTimeout(() => {
      this.resting.delete(key)
      this.startWaiting()
    }, getRetryDelay(failures))
  }

  private send(record: PendingUploadRecord) {
    const { records, notes } = this.parts
    const { key } = record
    this.waiting.delete(key)
    const attempt = this.beginAttempt(record)
    this.attempts.set(key, attempt)
    records.change(key, { uploadStatus: UPLOADING })
    notes.follow(key, attempt.uploadProgress)
    let hasBegun = false
    attempt.uploadProgress.then(() => {
      hasBegun = true
    })
    Promise.all([attempt, attempt.uploadComplete]).then(
      ([result]) => this.onUploadComplete(key, record)(result),
      (error) => this.fail(record, error, hasBegun),
    )
    return attempt
  }

  private beginAttempt(record: PendingUploadRecord) {
    const { user, org, name, filename, path, fileUri = null, usage, metadata = null } = record
    try {
      const member = getSignedInUserId()
      if (user && member && user !== member) throw new Error("The upload is another member's")
      return this.parts.services.FileDomain.uploadFile(this.parts.files.get(record.key), {
        user,
        org,
        name,
        filename,
        path,
        fileUri,
        usage,
        metadata,
      })
    } catch (error) {
      return failAttempt(error)
    }
  }

  private async fail(record: PendingUploadRecord, error: unknown, hasBegun: boolean) {
    const { records, files, notes, services } = this.parts
    const { key } = record
    records.changeForGood(key, { uploadStatus: PENDING, lastUpdated: Date.now() })
    this.endAttempt(key)
    services.$exceptionHandler(error, 'PersistentUploaderService.upload failed')
    services.EventBus.broadcast(GlobalEvents.FileUploadError, records.get(key) ?? record)
    // Storage refuses an address that was signed too long ago: the next try has a new one.
    const isExpired = hasBegun && !this.refused.has(key)
    if (isFinal(error)) this.refused.add(key)
    if (isFinal(error) && !isExpired)
      this.refuse(key, hasBegun ? getStorageMessage(error) : getFailureMessage(error))
    else if (isPhoneBuild()) notes.tellFailure(key)
    else {
      const isReadable = await files.isReadable(key)
      // The network may have come back meanwhile, and had it tried again.
      if (!this.isIdle(record) || records.get(key)?.refusal) return
      if (isReadable) this.rest(key)
      else this.refuse(key, 'files.uploads.unreadable.message')
    }
  }

  private endAttempt(key: number) {
    this.attempts.delete(key)
    this.parts.records.tell()
    this.startWaiting()
  }

  /** Only what is left to do after an earlier run of the app, or after a failure. */
  private resume(record: PendingUploadRecord) {
    const { key } = record
    this.waiting.delete(key)
    this.parts.records.change(key, { uploadStatus: UPLOADED })
    this.parts.notes.follow(key)
    return this.finish(record, record)
  }

  /** Not before the device knows that the file is stored, or the next start could send it again. */
  private finish(record: PendingUploadRecord, file: unknown, isKnown?: Promise<unknown>) {
    const { key } = record
    const finished = Promise.resolve(isKnown)
      .then(() => this.putInPlace(record, file))
      .finally(() => this.finishing.delete(key))
      .then(
        () => this.end(key),
        (error) => this.failToPlace(key, error),
      )
    this.finishing.set(key, finished)
    return finished
  }

  private async putInPlace(record: PendingUploadRecord, file: unknown) {
    const { records, server, services } = this.parts
    if (!record.onSuccess) return
    await firstValueFrom(records.watch(() => this.isNext(record)).pipe(filter(Boolean)))
    await server.whenReached()
    await runSuccessAction(services.FirebaseQueueService, record, file)
  }

  /** Files chosen together are added in their order. One that has failed holds up nobody. */
  private isNext({ key, modelId, chosenAt }: PendingUploadRecord) {
    const isBefore = (other: PendingUploadRecord) =>
      other.chosenAt === chosenAt &&
      other.key < key &&
      !this.resting.has(other.key) &&
      !this.isIdle(other)
    return !chosenAt || !this.parts.records.getGroup(modelId).some(isBefore)
  }

  private end(key: number) {
    this.failures.delete(key)
    this.refused.delete(key)
    this.parts.notes.tellSuccess(key)
    this.parts.remove(key)
  }

  private failToPlace(key: number, error: unknown) {
    const { services } = this.parts
    if (['passing', 'signed out'].includes(judgeFailure(error))) return this.rest(key)
    services.$exceptionHandler(error, 'PersistentUploaderService.onUploadComplete failed')
    this.refuse(key, getFailureMessage(error))
  }
}
