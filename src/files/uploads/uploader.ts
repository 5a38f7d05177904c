import type angular from 'angular'
import type { Observable, Observer } from 'rxjs'
import type { FileData } from '~/core-utilities/streams/read-as-data-url'
import type { LocalFile } from '~/files/domain/file-url-cache'
import type { UploadAttempt, UploadResult } from '~/files/gateway/gateway-service'
import type { NewUpload, PendingUploadRecord, PendingUploadsResult } from './pending-upload'

/** The queue through which every file leaves the device. */
export interface PersistentUploaderService {
  init(): Promise<void>

  /** Gives the upload's key. It starts nothing: `upload` does. */
  addFile(file: File, data: NewUpload): number
  /** With one record for all files, or a list with one for each. */
  addFiles(files: ArrayLike<File>, data: NewUpload | NewUpload[]): number[] | undefined
  /** Starts an upload or gives it its turn. Rejects when it has to wait for a network. */
  upload(key: number): Promise<unknown>
  removeFile(key: number): void

  getFile(key: number): File | undefined
  getFileData(key: number): PendingUploadRecord | undefined
  /** The uploads of one item; the stream also tells of changed statuses, by new objects. */
  getByKey(modelId: string): PendingUploadsResult
  getByKey$(modelId: string): Observable<PendingUploadsResult>
  getTotalByKey(modelId: string): number
  getAll(): PendingUploadRecord[]
  getAll$(): Observable<PendingUploadRecord[]>
  size(): number
  size$(): Observable<number>
  subscribeToSize(scope: angular.IScope, observer: Partial<Observer<number>>): void
  /** Keeps a list of the scope, or of its controller, filled with the uploads of an item or with all. */
  bindToScope(scope: angular.IScope, name: string, modelId?: string, controllerAs?: string): void

  getFileUrlData(key: number): LocalFile | null
  addFileUrlData(key: number, data: LocalFile): void
  /** The file with an address that shows it; null when the device no longer has it. */
  getReadAsDataURL$(key: number): Observable<FileData | null>

  isUploaded(key: number): boolean
  getUploadPromise(key: number): UploadAttempt | undefined
  getUploadProgressObservable(key: number): UploadAttempt['uploadProgress'] | null
  onUploadComplete(key: number, record: PendingUploadRecord): (result: UploadResult) => unknown
  $$reloadFile(key: number, file: File): void

  /** Only on a phone, where a failed upload waits to be tried again. */
  tryUpload?(key: number): Promise<unknown> | undefined
  /** Only on a phone: one after another. */
  tryUploads?(): Promise<void>
  /** Only on a phone. An upload on its way can't be cancelled. */
  cancelUpload?(key: number): void
  $$retrieveFile?(key: number, record: PendingUploadRecord): Promise<File>
}

declare module '~/platform/services' {
  interface Services {
    PersistentUploaderService: PersistentUploaderService
  }
}
