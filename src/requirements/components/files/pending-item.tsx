/*
 * Draws the tile of one upload and keeps it current. `supply` derives three streams from the
 * props, for the preview, the progress and the file name, and renews each only when the key
 * changes, or for the progress also the status. Their latest values are merged with the props and
 * go to the view, which chooses title, caption, bar and picture. `supply` fetches the upload queue
 * as soon as it is called, so the queue must have been injected by then.
 */
import {
  catchError,
  combineLatest,
  concat,
  distinctUntilChanged,
  from,
  map,
  NEVER,
  type Observable,
  of,
  startWith,
  switchMap,
} from 'rxjs'
import { UploadTile } from '~/core-components/lists/gallery'
import type { ListItemProps } from '~/core-components/lists/rows'
import { SvgIcon } from '~/core-components/marks/icons'
import { Waiting } from '~/core-components/marks/waiting'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { ImageView } from '~/files/components/image-container'
import { fileIsImage } from '~/files/file-kinds'
import {
  getWaitingReason,
  PENDING,
  type PendingUploadRecord,
  UPLOADED,
  UPLOADING,
} from '~/files/uploads/pending-upload'
import type { Services } from '~/platform/services'
import { streamed } from '~/state/components/streamed'
import { getUploadQueue } from './upload-queue'

const MEBIBYTE = 1024 * 1024

/** A preview holds the whole file in memory. */
export const MAX_PREVIEW_SIZE = (isPhoneBuild() ? 10 : 2) * MEBIBYTE

/**
 * The `prop` names are also exposed as `messageProps`, by which the list picks this card's texts
 * out of its own.
 */
const messages = [
  { prop: 'pendingLabel', code: 'files.uploads.pending.label' },
  { prop: 'uploadingLabel', code: 'files.uploads.uploading.label' },
  { prop: 'uploadedLabel', code: 'files.uploads.uploaded.label' },
  { prop: 'refusedLabel', code: 'default.error.label' },
] as const

type Texts = Record<(typeof messages)[number]['prop'], string>

interface PendingItemProps extends Texts {
  model: PendingUploadRecord
  onClick: NonNullable<ListItemProps<PendingUploadRecord>['onClick']>
}

interface Preview {
  isLoading: boolean
  /** None stands for the sign of the file's type. */
  url?: string | null
}

interface Progress {
  /**
   * In percent, and left out while `isIndefinite` is true.
   */
  progress?: number
  isIndefinite: boolean
}

type Queue = Pick<
  Services['PersistentUploaderService'],
  'getFile' | 'getReadAsDataURL$' | 'getUploadProgressObservable'
>

const NO_PREVIEW: Preview = { isLoading: false }
/**
 * Stands for an upload that is not running as well as for a transfer of unknown length.
 */
const NOT_KNOWN: Progress = { isIndefinite: true }

/**
 * The limit itself is excluded: in a browser, a picture of exactly 2 × 1024 × 1024 = 2,097,152
 * bytes gets no preview.
 */
const hasPreview = (upload: PendingUploadRecord) =>
  fileIsImage(upload) && upload.size < MAX_PREVIEW_SIZE

/**
 * A file without a url counts as still being read, while null or undefined ends the loading
 * without a picture. An error ends it in the same way, as it would otherwise end the combined
 * stream of the tile. The first value comes at once, so the tile needn't wait for the reading.
 */
const watchPreview = (upload: PendingUploadRecord, queue: Queue): Observable<Preview> =>
  hasPreview(upload)
    ? queue.getReadAsDataURL$(upload.key).pipe(
        map((file): Preview => ({ isLoading: Boolean(file) && !file?.url, url: file?.url })),
        catchError(() => of(NO_PREVIEW)),
        startWith({ isLoading: true }),
      )
    : of(NO_PREVIEW)

/**
 * 512 of 2048 bytes give 25. Where the length can't be computed, `total` is 0 and dividing by it
 * would give no usable percentage.
 */
const toProgress = ({ lengthComputable, loaded, total }: ProgressEvent): Progress =>
  lengthComputable ? { progress: (loaded / total) * 100, isIndefinite: false } : NOT_KNOWN

/** Of the transfer that is running now. */
const watchProgress = (key: number, queue: Queue): Observable<Progress> =>
  concat(from(queue.getUploadProgressObservable(key) ?? NEVER), NEVER).pipe(
    switchMap((events$) => events$ as Observable<ProgressEvent>),
    map(toProgress),
    catchError(() => of(NOT_KNOWN)),
    startWith(NOT_KNOWN),
  )

const supply = (props$: Observable<PendingItemProps>) => {
  const queue = getUploadQueue()
  const upload$ = props$.pipe(map(({ model }) => model))
  // Compared by key, not by object: a new record of the same upload, such as one with another
  // status, would otherwise start the reading again.
  const preview$ = upload$.pipe(
    distinctUntilChanged((a, b) => a.key === b.key),
    switchMap((upload) => watchPreview(upload, queue)),
  )
  // The queue forgets a file as soon as it is stored, and has none after a restart of a phone.
  const filename$ = upload$.pipe(
    distinctUntilChanged((a, b) => a.key === b.key),
    map(({ key, fileUri }) => queue.getFile(key)?.name ?? fileUri ?? ''),
  )
  // It may have waited before, or be on its second try.
  const progress$ = upload$.pipe(
    distinctUntilChanged((a, b) => a.key === b.key && a.uploadStatus === b.uploadStatus),
    switchMap(({ key, uploadStatus }) =>
      uploadStatus === UPLOADING ? watchProgress(key, queue) : of(NOT_KNOWN),
    ),
  )
  // Nothing comes out before each of the four streams has a value, which is why the preview and
  // the progress start with a placeholder. Each derived stream follows the props by itself, so one
  // change may be emitted several times.
  return combineLatest([props$, preview$, progress$, filename$]).pipe(
    map(([props, preview, progress, filename]) => ({ ...props, preview, progress, filename })),
  )
}

/** Why it does not move. */
const getCaption = ({ model }: PendingItemProps) => (
  <Waiting getReason={() => getWaitingReason(model)} params={{ name: model.filename }} />
)

/**
 * A refusal changes the title only while the status is PENDING; in the other two states it is
 * ignored. The titles are looked up by status, so a new status needs an entry here or the title is
 * undefined.
 */
const getTitle = ({ model, ...texts }: PendingItemProps) =>
  ({
    [PENDING]: model.refusal ? texts.refusedLabel : texts.pendingLabel,
    [UPLOADING]: texts.uploadingLabel,
    [UPLOADED]: texts.uploadedLabel,
  })[model.uploadStatus]

interface PendingItemFace extends PendingItemProps {
  preview: Preview
  progress: Progress
  /**
   * The name that the queue holds, else the file's uri, else an empty string.
   */
  filename: string
}

const FileFulfillmentPendingItemView = ({
  preview,
  progress,
  filename,
  ...props
}: PendingItemFace) => {
  const { model, onClick } = props
  // Once stored, the upload has no transfer to watch and its progress is back at `NOT_KNOWN`. The
  // view therefore sets 100 itself and leaves `isIndefinite` out.
  const isUploaded = model.uploadStatus === UPLOADED
  // Only a waiting file gets a caption. A stored one still counts as uploading for the tile.
  const isWaiting = model.uploadStatus === PENDING
  // Serves as the picture where there is no preview, and as the fallback of the image view where
  // there is one.
  const typeSign = <SvgIcon isFile filename={filename} />
  return (
    <UploadTile
      bindParam={model}
      onClick={onClick}
      title={getTitle(props)}
      isUploading={!isWaiting}
      caption={isWaiting && getCaption(props)}
      {...(isUploaded ? { progress: 100 } : progress)}
      picture={
        preview.isLoading || preview.url ? (
          <ImageView isLoading={preview.isLoading} url={preview.url ?? ''} fallback={typeSign} />
        ) : (
          typeSign
        )
      }
    />
  )
}

/** A file on its way to the requirement. The list translates its `messages` for all. */
export const FileFulfillmentPendingItem = Object.assign(
  streamed(supply)(FileFulfillmentPendingItemView),
  {
    messages,
    messageProps: messages.map(({ prop }) => prop),
  },
)
