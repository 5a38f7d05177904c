import type { Observable } from 'rxjs'
import type { PhoneFileSystem } from './files'

export interface PictureOptions {
  /** In percent. */
  quality?: number
  source: 'camera' | 'gallery'
  /** Pictures only, unless videos may be picked too. */
  allowAllTypes: boolean
  allowEdit: boolean
  targetWidth?: number
  targetHeight?: number
  correctOrientation?: boolean
  /** Only for an iPhone: on Android the camera fails where the user forbids it to save. */
  saveToPhotoAlbum: boolean
  /** Where the picker opens on a tablet. */
  popover: { x: number; y: number; width: number; height: number }
}

/** The phone does not let the app use its camera, as its member has chosen once. */
export class CameraForbidden extends Error {}

export interface VideoOptions {
  limit: number
  quality: number
}

export interface VideoFormat {
  duration: number
  width: number
  height: number
}

export interface CapturedFile {
  fullPath: string
  size: number
  getFormatData(succeed: (format: VideoFormat) => void, fail: (error: unknown) => void): void
}

export interface Keyboard {
  hide(): void
  /** The bar above the keyboard with its own buttons. */
  hideAccessoryBar(isHidden: boolean): void
  /** Whether the keyboard keeps from scrolling the page by itself. */
  disableScroll(isDisabled: boolean): void
}

export interface PushMessage {
  title?: string
  text?: string
  /** What the server sent along. */
  data: unknown
  /** The app was on the screen when it came. */
  isInForeground: boolean
}

/** A button of messages of one category; it is known by the name of its event. */
export interface PushAction {
  event: string
  title: string
  opensApp: boolean
  isDestructive: boolean
}

export interface PushHandlers {
  onToken(token: { token: string }): void
  onMessage(message: PushMessage): void
  onAction(event: string, message: PushMessage): void
  onError(error: unknown): void
}

export interface PushOptions {
  iconColor: string
  /** By the name that the server gives a message's category. */
  categories: Record<string, readonly PushAction[]>
}

export interface PushClient {
  /** Lets the phone know that the work for a message is done. */
  finish(messageId: number): void
}

export interface SendOptions {
  /** Without a content type among them, the phone would wrap the file in a form. */
  headers: Record<string, string>
  fileName: string
}

/** Moves files without their bytes passing through the page. Both emit events of progress and last the result; leaving them ends the transfer. */
export interface FileTransfer {
  /** Puts the file at an address of the phone to a URL. */
  send(address: string, url: string, options: SendOptions): Observable<object>
  /** Stores what stands at a URL under an address of the phone. */
  fetch(url: string, address: string): Observable<object>
}

export interface StatusBar {
  overlaysWebView(isOver: boolean): void
  styleLightContent(): void
  hide(): void
  show(): void
}

/**
 * What the phone offers beyond a browser. Each service is null where the phone, or the browser in
 * its place, lacks it; it is looked up anew at every use, since the phone brings it late.
 */
export interface PhoneBridge {
  readonly isPresent: boolean
  readonly app: { exit(): void } | null
  /** Gives the address of a file. */
  readonly camera: { takePicture(options: PictureOptions): Promise<string> } | null
  /** Gives the address of a photo or video for which the phone had ended the app while its camera was open. */
  onLateShot(take: (address: string) => void): void
  readonly videoRecorder: { record(options: VideoOptions): Promise<CapturedFile[]> } | null
  readonly fileSystem: PhoneFileSystem | null
  readonly fileTransfer: FileTransfer | null
  /** Shows a file in the app that the phone has for its type. */
  readonly fileOpener: { open(address: string, mimeType: string): Promise<void> } | null
  /** The address need not tell the file's name. */
  readonly fileChooser: { choose(): Promise<{ address: string; name: string }> } | null
  readonly network: { readonly type: string; readonly isOnline: boolean } | null
  readonly device: { readonly version: string } | null
  readonly keyboard: Keyboard | null
  readonly splashScreen: { hide(): void } | null
  readonly push: { register(options: PushOptions, handlers: PushHandlers): PushClient } | null
  readonly statusBar: StatusBar | null
}

export const CONNECTION_TYPES = { NONE: 'none', CELL_2G: '2g' } as const

/** On the document. */
export const PHONE_EVENTS = {
  READY: 'deviceready',
  PAUSE: 'pause',
  RESUME: 'resume',
  BACK_BUTTON: 'backbutton',
  SEARCH_BUTTON: 'searchbutton',
} as const

/** On the window; each comes by its present name or by the one it had before. */
export const KEYBOARD_EVENTS = {
  SHOWN: ['keyboardDidShow', 'native.keyboardshow'],
  HIDDEN: ['keyboardDidHide', 'native.keyboardhide'],
} as const
