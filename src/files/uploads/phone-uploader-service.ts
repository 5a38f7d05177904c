import { from, map, type Observable, switchMap } from 'rxjs'
import {
  findPageAddress,
  platform,
  readStoredFile,
  removeStoredFile,
  type TellPlace,
  toStoredPath,
} from '~/core-utilities/device-services'
import { noteStored, noteUnstored } from '~/core-utilities/storage'
import type { FileData } from '~/core-utilities/streams/read-as-data-url'
import { buildLogger } from '~/files/logger'
import type { DeviceCopies } from './device-copies'
import { describeMoment } from './exif-data'
import type { LateShots } from './late-shots'
import { type NewUpload, PENDING, type PendingUploadRecord } from './pending-upload'
import { PersistentUploaderService, type UploaderNeeds } from './uploader-service'

const logger = buildLogger('uploads')

/** For copies of shots that at first found no room. */
const FOLDER = 'late'

/** As phones say it. */
const NO_ROOM = { code: 10 }

/** Of the unsent work, as the device knows it. */
const nameShot = (key: number) => `uploads/${key}`

/** A shot that found no room lies where the camera has put it: there the phone may delete it. */
const isAtRisk = ({ fileUri }: Pick<Partial<PendingUploadRecord>, 'fileUri'> = {}) =>
  Boolean(fileUri) && toStoredPath(fileUri as string) === fileUri

/**
 * The queue of a phone. Its uploads outlive the app, each with a copy of its file, and wait to be tried
 * again when they fail.
 */
export class PhoneUploaderService extends PersistentUploaderService {
  constructor(
    services: UploaderNeeds,
    private readonly copies: DeviceCopies,
    private readonly lateShots: LateShots,
  ) {
    super(services)
  }

  override async init() {
    await super.init()
    const { $settings, fileDataCacheService } = this.services
    for (const record of this.records.getAllOfDevice()) this.noteShot(record.key, record)
    const getAddresses = () => this.records.getAllOfDevice().flatMap(({ fileUri }) => fileUri ?? [])
    this.lateShots
      .watch({
        add: (file, data) => {
          const key = this.addFile(file, data)
          this.server.whenReached().then(() => void this.upload(key))
        },
        has: (address) => getAddresses().includes(address),
      })
      .then(() => {
        if (fileDataCacheService.isComplete()) this.copies.sweep(getAddresses)
      })
    await $settings.loaded
    if (!$settings.autoRetryUploads) return
    // Nobody waits for that: start-up goes on.
    this.server.whenReached().then(() => this.tryUploads())
  }

  /** Takes a photo that will not be lost when the phone ends the app meanwhile. */
  awaitShot<Result>(data: NewUpload, take: (tellPlace: TellPlace) => PromiseLike<Result>) {
    return this.lateShots.noteDuring(
      { ...data, ...this.getOwner(), metadata: describeMoment() },
      take,
    )
  }

  override addFile(file: File, data: NewUpload) {
    if (data.fileUri) this.copies.add(data.fileUri)
    const key = super.addFile(file, data)
    this.noteShot(key, data)
    return key
  }

  override removeFile(key: number) {
    const record = this.getFileData(key)
    const removal = super.removeFile(key)
    noteStored(nameShot(key))
    if (!record)
      console.warn(
        `PersistentUploaderService._removeFileFromStorage: unable to find file for key ${key}`,
      )
    else if (record.fileUri) this.deleteCopy(key, record.fileUri, removal)
    return removal
  }

  /** An upload on its way goes on. */
  cancelUpload(key: number) {
    if (this.getFileData(key)?.uploadStatus === PENDING) this.removeFile(key)
  }

  tryUpload(key: number): Promise<unknown> | undefined {
    const record = this.getFileData(key)
    return record && this.runner.isIdle(record) ? this.upload(key) : this.getUploadPromise(key)
  }

  /** One after another. */
  async tryUploads() {
    for (const { key } of this.getAll())
      try {
        await this.tryUpload(key)
      } catch {
        // Its note tells of it, and the next one may succeed.
      }
  }

  /** Reads the file of an upload from an earlier run of the app. */
  async $$retrieveFile(key: number, { fileUri }: PendingUploadRecord) {
    const { file, uri } = await readStoredFile(fileUri ?? '')
    this.records.change(key, { fileUri: uri })
    this.$$reloadFile(key, file)
    return file
  }

  override getReadAsDataURL$(key: number): Observable<FileData | null> {
    const record = this.getFileData(key)
    if (!record?.fileUri) return super.getReadAsDataURL$(key)
    const { name, filename, type, size, fileUri } = record
    if (platform.isAndroid())
      return from(findPageAddress(fileUri).catch(() => null)).pipe(
        map((url) =>
          url === null ? null : { name: name ?? filename ?? '', type, size, url, progress: null },
        ),
      )
    if (this.getFile(key)) return super.getReadAsDataURL$(key)
    return from(this.$$retrieveFile(key, record).catch(() => null)).pipe(
      switchMap(() => super.getReadAsDataURL$(key)),
    )
  }

  override canSend() {
    return super.canSend() && Boolean(this.services.DeviceServices.isHighSpeed?.())
  }

  protected override async start(key: number): Promise<unknown> {
    if (isAtRisk(this.getFileData(key))) await this.copyShot(key)
    const record = this.getFileData(key)
    if (!record) throw new Error('not found')
    if (!this.services.DeviceServices.isHighSpeed?.()) {
      logger.debug('PU.tryUploads: offline or low speed connection, cannot upload right now')
      this.notes.tellWaiting(key)
      throw new Error('offline')
    }
    // The phone may have lost it since it was taken.
    if (!record.fileId && (record.fileUri || !this.getFile(key)))
      try {
        await this.$$retrieveFile(key, record)
      } catch (error) {
        // A memory card may be missing today and there tomorrow.
        this.runner.refuse(key, 'files.uploads.unreadable.message')
        throw error
      }
    return super.start(key)
  }

  private noteShot(key: number, record?: Pick<PendingUploadRecord, 'fileUri'>) {
    if (isAtRisk(record)) noteUnstored(nameShot(key), NO_ROOM, () => this.copyShot(key))
  }

  /** There may be room by now. */
  private async copyShot(key: number) {
    const address = this.getFileData(key)?.fileUri ?? ''
    // Such as on a memory card that is back.
    if (!isAtRisk({ fileUri: address })) return noteStored(nameShot(key))
    const shot = await this.services.DeviceServices.keepPicture?.(FOLDER, address).catch(() => null)
    if (!shot || shot.uri === address) return this.noteShot(key, this.getFileData(key))
    this.copies.add(shot.uri)
    // It may have been given up meanwhile, or copied by another try.
    if (!isAtRisk(this.getFileData(key))) return this.copies.delete(shot.uri)
    this.$$reloadFile(key, shot.file)
    const isKept = await this.records.changeForGood(key, { fileUri: shot.uri })
    noteStored(nameShot(key))
    // It would take room twice. An upload that has begun before may still read it.
    const record = this.getFileData(key)
    if (isKept && record && this.runner.isIdle(record)) removeStoredFile(address).catch(() => {})
  }

  /** All its uploads are on the device anyway, each with its member. */
  override async leave() {}

  protected override async takeUp() {}

  protected override countAtRisk() {
    return this.runner.countAttempts()
  }

  /** Only once the upload is known to be gone: without its copy it could not be sent again. */
  private async deleteCopy(key: number, address: string, removal: Promise<boolean>) {
    // Otherwise the next start deletes it.
    if (!(await removal)) return
    await this.copies
      .delete(address)
      .catch((error) => console.warn(`Failed to cleanup local file upload ${key}`, error))
  }
}
