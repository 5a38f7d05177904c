import { isPhoneBuild } from '~/core-utilities/build-target'
import { getFailureMessage, getRetryDelay, isFinal, judgeFailure } from '~/core-utilities/failures'
import { GlobalEvents } from '~/core-utilities/misc'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { getFileId } from '~/files/file-kinds'
import type { UploadAttempt, UploadResult } from '~/files/gateway/gateway-service'
import type { Services } from '~/platform/services'
import { PENDING, type PendingUploadRecord, UPLOADED, UPLOADING } from './pending-upload'
import type { ServerReach } from './server-reach'
import { runSuccessAction } from './success-action'
import type { UploadFiles } from './upload-files'
import type { UploadNotes } from './upload-notes'
import type { UploadRecords } from './upload-records'

/** So many transfers run side by side. */
const getMostTransfers = () => (isPhoneBuild() ? 4 : 14)

interface Parts {
  records: UploadRecords
  files: UploadFiles
  notes: UploadNotes
  server: ServerReach
  services: Pick<
    Services,
    '$exceptionHandler' | '$translate' | 'EventBus' | 'FileDomain' | 'FirebaseQueueService'
  >
  /** Called when an upload is done, or has left the queue of a browser. */
  remove(key: number): void
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Stands for an attempt that could not even begin. */
function failAttempt(error: unknown): UploadAttempt {
  const uploadProgress = new Promise<never>(() => {})
  const failed = Promise.reject<UploadResult>(error)
  return Object.assign(failed, { uploadComplete: failed, uploadProgress })
}

/**
 * Takes uploads to their end: the file into the storage, a few side by side, and then into its place.
 * What has once been stored is not sent again.
 */
export class UploadRunner {
  private readonly attempts = new Map<number, UploadAttempt>()
  private readonly finishing = new Map<number, Promise<void>>()
  /** In the order of their turns. */
  private readonly waiting = new Set<number>()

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

  isWaiting({ key }: PendingUploadRecord) {
    return this.waiting.has(key)
  }

  start(key: number): Promise<unknown> {
    const { records, server } = this.parts
    const record = records.get(key)
    if (!record)
      return Promise.reject(new Error(`PersistentUploaderService: key ${key} not found!`))
    const running = this.attempts.get(key) ?? this.finishing.get(key)
    if (running) return running
    if (!server.isConnected) {
      // In the browser nobody could try it again later.
      if (!isPhoneBuild()) this.wait(key)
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
    for (const record of this.parts.records.getAll())
      if (record.fileId && !record.refusal && this.isIdle(record))
        this.resume(record).catch(() => {})
    this.fillSlots()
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

  private wait(key: number) {
    this.waiting.add(key)
    this.parts.records.tell()
  }

  private fillSlots() {
    for (const key of this.waiting) {
      // Who cannot start now stays first.
      if (!this.parts.server.isReached || this.attempts.size >= getMostTransfers()) return
      this.waiting.delete(key)
      // Its note tells of a failure.
      if (this.parts.records.get(key)) this.start(key).catch(() => {})
    }
  }

  private send(record: PendingUploadRecord) {
    const { key } = record
    this.waiting.delete(key)
    const attempt = this.beginAttempt(record)
    this.attempts.set(key, attempt)
    this.parts.records.change(key, { uploadStatus: UPLOADING })
    const work = Promise.all([attempt, attempt.uploadComplete]).then(
      ([result]) => this.onUploadComplete(key, record)(result),
      (error) => this.fail(key, error),
    )
    this.tell(key, work, attempt.uploadProgress)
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

  /** Only what is left to do after an earlier run of the app, or after a failure. */
  private resume(record: PendingUploadRecord) {
    this.parts.records.change(record.key, { uploadStatus: UPLOADED, refusal: undefined })
    const finished = this.finish(record, record)
    this.tell(record.key, finished)
    return finished
  }

  /** Not before the device knows that the file is stored, or the next start could send it again. */
  private finish(record: PendingUploadRecord, file: unknown, isKnown?: Promise<unknown>) {
    const { key } = record
    const placed = Promise.resolve(isKnown).then(() => this.putInPlace(record, file))
    const finished = placed.finally(() => {
      this.finishing.delete(key)
      this.parts.records.tell()
    })
    this.finishing.set(key, finished)
    return finished
  }

  private async putInPlace(
    record: PendingUploadRecord,
    file: unknown,
    failures = 0,
  ): Promise<void> {
    const { server, services, records, remove } = this.parts
    const { key } = record
    try {
      if (record.onSuccess) await server.whenReached()
      await runSuccessAction(services.FirebaseQueueService, record, file)
    } catch (error) {
      if (!server.isReached) return this.putInPlace(record, file, failures)
      if (judgeFailure(error) === 'passing') {
        await pause(getRetryDelay(failures + 1))
        return records.get(key) && this.putInPlace(record, file, failures + 1)
      }
      services.$exceptionHandler(error, 'PersistentUploaderService.onUploadComplete failed')
      if (isFinal(error)) this.refuse(key, getFailureMessage(error))
      // The next try has a note of its own.
      else records.change(key, { noteId: undefined })
      throw error
    }
    remove(key)
  }

  private refuse(key: number, refusal: string) {
    const { notes, records, services } = this.parts
    notes.explain(records.get(key)?.noteId, services.$translate.text(refusal))
    this.putBack(key, { refusal })
  }

  /** On a phone it waits until somebody tries it again. In a browser its note keeps the file for that. */
  private putBack(key: number, changes?: Pick<PendingUploadRecord, 'refusal'>) {
    const { records, remove } = this.parts
    records.changeForGood(key, {
      ...changes,
      noteId: undefined,
      uploadStatus: PENDING,
      lastUpdated: Date.now(),
    })
    if (!isPhoneBuild()) remove(key)
  }

  private fail(key: number, error: unknown): never {
    const { records, services } = this.parts
    const record = records.get(key)
    this.putBack(key)
    this.endAttempt(key)
    services.$exceptionHandler(error, 'PersistentUploaderService.upload failed')
    services.EventBus.broadcast(GlobalEvents.FileUploadError, records.get(key) ?? record)
    throw error
  }

  private endAttempt(key: number) {
    this.attempts.delete(key)
    this.parts.records.tell()
    this.fillSlots()
  }

  private tell(key: number, work: Promise<void>, progress?: UploadAttempt['uploadProgress']) {
    const { records, notes } = this.parts
    const record = records.get(key)
    if (!record) return
    const noteId = notes.exists(record.noteId) ? record.noteId : notes.add(key, record)
    records.change(key, { noteId })
    notes.follow(noteId, work, progress)
  }
}
