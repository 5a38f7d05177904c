import type { DomainLink } from '~/domain/entities'
import type { FileUsage } from '~/files/file-usage'

/** What the gateway is told of an upload, before and after it. */
export interface UploadReport {
  user: string | null
  bucket: string | null
  /** The key of the stored object; until there is one, the name asked for. */
  name: string | null
  filename: string | null
  /** The folder in the object storage. */
  path: string
  firebasePath: string | null
  usage?: FileUsage
  /** What the camera knows of the picture. */
  metadata?: object | null
  attachable: DomainLink | null
}

/** What the picking service has brought into storage. */
export interface StoredFile {
  fileId: string
}

export interface UploadAuthorizationRequest extends UploadReport {
  org: string | null
  method: 'put'
  headers: Record<string, string>
}

export interface UploadAuthorization {
  /** The id of the file's record. */
  firebaseId: string
  /** The key of the object that is to be stored. */
  name: string
  /** Takes the file, with exactly these headers. */
  url: string
  headers: Record<string, string>
  /** The name under which a phone sends the file. */
  key: string
}

/** A signed address, and until when it works, in ms since 1970. */
export interface FileAddress {
  url: string
  expires: number
}

/** Lets the hosted picker act for the member. */
export interface PickAuthorization {
  policy: string
  signature: string
}

export interface PickerStoreRequest
  extends Pick<UploadReport, 'path' | 'firebasePath' | 'usage' | 'attachable'> {
  org: string | null
  /** Of the picked file at the picking service. */
  handle: string
  filename: string
  mimetype: string
}

export interface StoreAuthorization extends PickAuthorization {
  firebaseId: string
  name: string
  path: string
}
