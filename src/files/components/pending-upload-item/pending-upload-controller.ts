import type angular from 'angular'
import {
  catchError,
  EMPTY,
  from,
  ignoreElements,
  map,
  merge,
  type Observable,
  of,
  startWith,
  switchMap,
  takeUntil,
} from 'rxjs'
import { findPageAddress } from '~/core-utilities/device-services'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { digestSoon } from '~/domain/realtime/digest-soon'
import { fileIsImage } from '~/files/file-kinds'
import type { UploadAttempt } from '~/files/gateway/gateway-service'
import type { TransferReport } from '~/files/gateway/transfer'
import { buildLogger } from '~/files/logger'
import {
  getWaitingReason,
  PENDING,
  type PendingUploadRecord,
  UPLOADING,
} from '~/files/uploads/pending-upload'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'

const logger = buildLogger('components')

/** In a browser a preview holds the whole file in memory. */
const PREVIEW_LIMIT = 1.5 * 1024 * 1024

/** What is shown of a file: also of one that lies on the phone and has no upload. */
export type ShownFile = Pick<PendingUploadRecord, 'key' | 'type'> &
  Partial<Pick<PendingUploadRecord, 'fileUri' | 'filename' | 'name'>>

/** Of one attempt to send it. */
interface AttemptState {
  /** In percent, or true while nobody knows how far it is. */
  progress: number | true
  hasError: boolean
}

const toProgress = ({
  lengthComputable,
  loaded,
  total,
}: TransferReport): AttemptState['progress'] => (lengthComputable ? (loaded / total) * 100 : true)

const BEGINNING: AttemptState = { progress: true, hasError: false }

const watchAttempt = (attempt: UploadAttempt): Observable<Partial<AttemptState>> =>
  merge(
    from(attempt.uploadProgress).pipe(
      switchMap((report$) => report$),
      map((report) => ({ progress: toProgress(report) })),
      // The attempt itself tells of its failure.
      catchError(() => EMPTY),
    ),
    from(Promise.all([attempt, attempt.uploadComplete])).pipe(
      ignoreElements(),
      catchError(() => of({ hasError: true })),
    ),
  ).pipe(startWith(BEGINNING))

const toTypeLabel = (type: unknown) =>
  typeof type === 'string' ? (type.split('/').at(-1)?.toUpperCase() ?? '') : ''

/** Shows one file on its way to the server. It only looks on. */
export class PendingUploadController {
  static readonly $inject = ['$scope', 'PersistentUploaderService']

  model?: ShownFile
  imageWidth?: number
  isImage = false
  imageData?: string | null
  fileIcon?: string
  progress: AttemptState['progress'] = true
  hasError = false

  constructor(
    private readonly $scope: angular.IScope,
    private readonly queue: Services['PersistentUploaderService'],
  ) {
    const stop = $scope.$watch(
      () => this.model,
      (model) => {
        if (!model) return
        stop()
        this.showPreview(model)
        // One that failed may be tried again.
        const attempt$ = queue.getUploadPromise$(model.key)
        this.follow(attempt$.pipe(switchMap(watchAttempt)), (state) => Object.assign(this, state))
      },
    )
  }

  isPending() {
    return !this.getRecord() || this.progress === true
  }

  isUploading() {
    return this.getRecord()?.uploadStatus === UPLOADING && typeof this.progress === 'number'
  }

  /** Nothing moves it at present. */
  isWaiting() {
    return this.getRecord()?.uploadStatus === PENDING
  }

  getReason() {
    return getWaitingReason(this.getRecord() ?? {})
  }

  private getRecord() {
    return this.model && this.queue.getFileData(this.model.key)
  }

  private showPreview(model: ShownFile) {
    // After a restart a phone has the file on its disk only.
    this.isImage = fileIsImage(this.queue.getFile(model.key) ?? model)
    // Also of a picture that no browser shows.
    this.fileIcon = toTypeLabel(model.type)
    if (this.isImage)
      this.follow(this.findPicture(model), (url) => {
        this.imageData = url
      })
  }

  private findPicture({ key, fileUri }: ShownFile): Observable<string | null | undefined> {
    if (fileUri) return from(findPageAddress(fileUri))
    const size = this.queue.getFile(key)?.size ?? PREVIEW_LIMIT
    return size < PREVIEW_LIMIT
      ? this.queue.getReadAsDataURL$(key).pipe(map((file) => file?.url))
      : of(null)
  }

  private follow<Value>(values$: Observable<Value>, show: (value: Value) => void) {
    values$.pipe(takeUntil(eventToObservable(this.$scope, VIEW_EVENTS.SCOPE_DESTROY))).subscribe({
      next: (value) => digestSoon(this.$scope, () => show(value)),
      error: (err) => logger.debug({ err }, 'A pending upload shows no more than its name'),
    })
  }
}
