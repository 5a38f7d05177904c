import { isPhoneBuild } from '~/core-utilities/build-target'
import type { FileUsage } from '~/files/file-usage'
import type { MessageKey } from '~/i18n/en'
import { getWaitingText } from '~/state/unsent/waiting-text'

/** One life for every file: waiting, on its way, stored but not yet in its place, and then gone. */
export const UploadStatus = { PENDING: 0, UPLOADING: 1, UPLOADED: 2 } as const

export type UploadStatus = (typeof UploadStatus)[keyof typeof UploadStatus]

export const { PENDING, UPLOADING, UPLOADED } = UploadStatus

/** Puts a stored file into the file requirement that the locals name by `id` and `collection`. */
export const ADD_FILE_TO_REQUIREMENT =
  'get("$domain").getDomain(collection).$addFileDomain(id, fileDomain)'

/** What the caller says of a file that it hands to the queue. */
export interface NewUpload {
  /** The item that the file is for, such as a requirement; it groups the uploads. */
  modelId?: string
  usage?: FileUsage
  /** What happens once the file is stored. It must live as long as the upload, so it is a text. */
  onSuccess?: string
  /** What `onSuccess` needs to know; it must have a JSON form. */
  onSuccessLocals?: object | null
  name?: string | null
  /** Without extension. */
  filename?: string | null
  /** The file's own place in the object storage. */
  path: string
  bucket?: string | null
  /** Where the app's own copy lies on the phone. */
  fileUri?: string | null
  metadata?: object | null
  /** It starts once the phone has found where it was taken, or has given up. */
  isLocating?: boolean
  /** When it was chosen together with others: they are added in the order of their keys. */
  chosenAt?: number
  /** Who took it, and for which organization, as it may be sent much later; by default those of now. */
  user?: string | null
  org?: string | null
}

/** One file on its way to the server. On a phone it outlives the app. */
export interface PendingUploadRecord extends NewUpload {
  /** From 1; unique on the device. */
  key: number
  user: string | null
  org: string | null
  /** Of the stored file, once it is stored. */
  fileId?: string
  type: string
  size: number
  uploadStatus: UploadStatus
  /** The message key of why it was refused, until it is tried again. Its text may take the `name`. */
  refusal?: string
  lastUpdated: number
  dateCreated: number
  /** Its note in the notification panel. */
  noteId?: number
}

/** A browser holds files no longer than their page. */
export const getWaitingFileText = (): MessageKey =>
  isPhoneBuild() ? getWaitingText() : 'unsent.unstored.label'

/** Why one that waits does not move: a message key. Its text may take the `name`. */
export const getWaitingReason = ({
  refusal,
  isLocating,
}: Pick<PendingUploadRecord, 'refusal' | 'isLocating'>) =>
  refusal ?? (isLocating ? 'files.uploads.locating.label' : getWaitingFileText())

/** Tells the files of some work: the path of a file names all that it belongs to. */
export const isPartOf =
  (work: string) =>
  ({ path }: Pick<PendingUploadRecord, 'path'>) =>
    path.split('/').includes(work)

/** By key. */
export type UploadTable = Record<string, PendingUploadRecord>

/** The uploads of one item. */
export interface PendingUploadsResult {
  files: PendingUploadRecord[]
  meta: {
    /** One of them waits for its turn, is on its way or is being put into its place. */
    hasInProgress: boolean
    /** One of them goes on only when it is tried again. */
    hasPending: boolean
  }
}

declare module '~/platform/services' {
  interface Services {
    UPLOAD_STATUS: typeof UploadStatus
  }
}
