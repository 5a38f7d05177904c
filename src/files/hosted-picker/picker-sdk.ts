/*
 * Types the calls that the app makes to the picking service's script, and holds the settings that
 * picking starts from. Picking and storing both answer through callbacks, so a caller that wants a
 * promise has to wrap them. Each call takes the gateway's authorization mixed in with its other
 * options.
 */
import type { PickAuthorization } from '~/files/gateway/requests'

/** A file at the picking service. */
export interface PickedItem {
  url?: string
  filename?: string
  mimetype?: string
}

export interface PickerOptions {
  mimetype: string
  multiple: boolean
  folders: boolean
  container: string
  services: readonly string[]
  backgroundUpload: boolean
  hide: boolean
}

export interface StoreOptions {
  location: string
  container: string
  path: string
  filename?: string
  mimetype?: string
}

/** In percent. */
type OnProgress = (percentage: number, item?: PickedItem) => void
/**
 * The code may be missing, so compare it with CLOSED and don't rely on its presence.
 */
type OnError = (error: { code?: number }) => void

/** What the picking service's own script does; it is no part of the app. */
export interface PickerSdk {
  setKey(key: string): void
  pick(
    options: PickerOptions & PickAuthorization,
    onSuccess: (items: PickedItem[]) => void,
    onError: OnError,
    onProgress: OnProgress,
  ): void
  store(
    url: string,
    options: StoreOptions & PickAuthorization,
    onSuccess: (stored: PickedItem) => void,
    onError: OnError,
    onProgress: OnProgress,
  ): void
}

/** Closed before anything was picked. */
export const CLOSED = 101

const SOURCES =
  'COMPUTER ALFRESCO BOX CLOUDDRIVE DROPBOX FACEBOOK GITHUB GOOGLE_DRIVE FLICKR EVERNOTE GMAIL INSTAGRAM SKYDRIVE IMAGE_SEARCH URL WEBCAM VIDEO PICASA FTP WEBDAV CLOUDAPP IMGUR'

/**
 * This object is shared, so spread it into a new one to change a setting, such as "multiple" for a
 * single file.
 */
export const PICKER_DEFAULTS: PickerOptions = {
  mimetype: '*/*',
  multiple: true,
  folders: false,
  container: 'modal',
  services: SOURCES.split(' '),
  backgroundUpload: true,
  hide: true,
}
