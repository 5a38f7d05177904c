/*
 * Gives the app one typed object for what the Cordova plugins can do. Its getters look a plugin up
 * anew at each read, so one that is put into the page later is still found, and a missing one
 * reads as null. Plugins that answer by callbacks are wrapped into promises with `answerOf`, and
 * failures of the camera and the video recorder pass through `throwCameraError` first. Plugins on
 * the window are read through `page`, which hides them unless Cordova is there; those on
 * `navigator` come without that check.
 */
import { answerOf } from './callbacks'
import type { PhoneFile, PhoneFileSystem } from './files'
import {
  CameraForbidden,
  type CapturedFile,
  CONNECTION_TYPES,
  type Keyboard,
  PHONE_EVENTS,
  type PhoneBridge,
  type PictureOptions,
  type PushHandlers,
  type PushOptions,
  type StatusBar,
  type VideoOptions,
} from './phone-bridge'
import { type PushPlugin, registerForPush } from './push-plugin'
import { buildFileTransfer, type TransferPlugin } from './transfer-plugin'

/**
 * A tuple, so that `...answer` can fill both places in a plugin's argument list, success first.
 */
type Callbacks<Result> = [succeed: (result: Result) => void, fail: (error: unknown) => void]

/** What the plugins of `cordova/config.xml` put into the page, each only where it is installed. */
export interface PluginGlobals {
  cordova?: {
    file?: Omit<PhoneFileSystem, 'resolve' | 'toPageAddress'>
    plugins?: {
      fileOpener2?: {
        open(
          address: string,
          mimeType: string,
          answer: { success: () => void; error: (error: unknown) => void },
        ): void
      }
    }
  }
  chooser?: { getFileMetadata(accept?: string): Promise<{ uri: string; name: string } | undefined> }
  device?: { version: string }
  FileTransfer?: TransferPlugin
  Keyboard?: {
    hide(): void
    hideFormAccessoryBar(isHidden: boolean): void
    disableScroll(isDisabled: boolean): void
  }
  PushNotification?: PushPlugin
  resolveLocalFileSystemURL?(address: string, ...callbacks: Callbacks<never>): void
  StatusBar?: StatusBar
  /** On an iPhone only. */
  WkWebView?: { convertFilePath(address: string): string }
}

export interface PluginNavigator {
  app?: { exitApp(): void }
  camera?: { getPicture(...args: [...Callbacks<string>, options: object]): void }
  connection?: { type?: string }
  device?: {
    capture?: { captureVideo?(...args: [...Callbacks<CapturedFile[]>, options: object]): void }
  }
  splashscreen?: { hide(): void }
}

/** The phone also tells it to those who listen late. */
interface ResumeEvent extends Event {
  /** What a plugin did for an earlier run of the app. */
  pendingResult?: { pluginServiceName: string; pluginStatus: string; result: unknown }
}

/** A browser has globals of its own under some of the plugins' names, such as "Keyboard". */
const page = (): PluginGlobals => ('cordova' in globalThis ? (globalThis as PluginGlobals) : {})
const browser = () => navigator as unknown as PluginNavigator

/** The camera plugin's numbers for what the options say in words. */
const FILE_ADDRESS = 1
const SOURCES = { camera: 1, gallery: 2 }
const JPEG = 0
const PICTURES = 0
const ALL_MEDIA = 2
const ANY_ARROW = 15

/**
 * The three fields taken out have no place under their own names in the plugin's options. The
 * fixed values follow the spread, so a caller cannot override them.
 */
const toPluginOptions = ({ source, allowAllTypes, popover, ...options }: PictureOptions) => ({
  ...options,
  destinationType: FILE_ADDRESS,
  sourceType: SOURCES[source],
  encodingType: JPEG,
  mediaType: allowAllTypes ? ALL_MEDIA : PICTURES,
  popoverOptions: { ...popover, arrowDir: ANY_ARROW },
})

/** How the plugins for photos and for videos say that they may not use the camera. */
const PHOTO_FORBIDDEN = 20
const VIDEO_FORBIDDEN = 4

/** How the plugin for photos says that its member took none, or was told by the phone why not. */
const NO_PHOTO = /^(no image selected|has no access to camera)$/i
/** Its other failures are sentences of the phone. */
const NO_ROOM = /ENOSPC|out of space/i
const QUOTA_EXCEEDED = 10

/**
 * Turns a plugin's failure into what callers can tell apart. A text such as "ENOSPC: write failed"
 * becomes an Error with code 10, other texts get the code "camera". A text that matches `NO_PHOTO`
 * is thrown on unchanged, as is whatever else is not recognized. The return type `never` lets
 * `catch` keep the promise's result type.
 */
function throwCameraError(error: unknown): never {
  if (typeof error === 'string' && !NO_PHOTO.test(error))
    throw Object.assign(new Error(error), {
      code: NO_ROOM.test(error) ? QUOTA_EXCEEDED : 'camera',
    })
  // The photo plugin gives the bare number 20, the video plugin an object whose `code` is 4. The
  // failure may also be null, hence the `?.`.
  const isForbidden =
    error === PHOTO_FORBIDDEN || (error as { code?: unknown } | null)?.code === VIDEO_FORBIDDEN
  throw isForbidden ? new CameraForbidden('The phone forbids the app to use its camera') : error
}

/**
 * Builds the service only where the plugin exists, so the builders need no checks of their own.
 */
const orNull = <Plugin, Service>(
  plugin: Plugin,
  build: (plugin: NonNullable<Plugin>) => Service,
) => (plugin ? build(plugin) : null)

export const phoneBridge: PhoneBridge = {
  get isPresent() {
    return Boolean(page().cordova)
  },
  get app() {
    return orNull(browser().app, (app) => ({ exit: () => app.exitApp() }))
  },
  get camera() {
    return orNull(browser().camera, (camera) => ({
      takePicture: (options: PictureOptions) =>
        answerOf<string>((...answer) =>
          camera.getPicture(...answer, toPluginOptions(options)),
        ).catch(throwCameraError),
    }))
  },
  // Android may end the app while the camera is open; the shot then comes with the resume event of
  // the next run. The listener stays for the life of the page.
  onLateShot(take) {
    document.addEventListener(PHONE_EVENTS.RESUME, (event) => {
      const { pendingResult } = event as ResumeEvent
      // An ordinary resume has no pending result and stops here too.
      if (pendingResult?.pluginStatus !== 'OK') return
      const { pluginServiceName, result } = pendingResult
      if (pluginServiceName === 'Camera') take(`${result}`)
      // A recording comes as a list, of which the first is taken; an empty list gives nothing.
      const [video] = pluginServiceName === 'Capture' ? (result as CapturedFile[]) : []
      if (video) take(video.fullPath)
    })
  },
  get videoRecorder() {
    const capture = browser().device?.capture
    // The function itself is tested, but it is called on `capture`, so that it keeps its `this`.
    return orNull(capture?.captureVideo, () => ({
      record: (options: VideoOptions) =>
        answerOf<CapturedFile[]>((...answer) => capture?.captureVideo?.(...answer, options)).catch(
          throwCameraError,
        ),
    }))
  },
  get fileSystem() {
    const { cordova, resolveLocalFileSystemURL, WkWebView } = page()
    return orNull(cordova?.file, (folders) => ({
      ...folders,
      // A `Promise<never>` fits whichever kind of entry the caller names; nothing checks that the
      // address holds that kind.
      resolve: (address: string) =>
        answerOf<never>((...answer) => resolveLocalFileSystemURL?.(address, ...answer)),
      toPageAddress: (file: PhoneFile) =>
        WkWebView ? WkWebView.convertFilePath(file.nativeURL) : file.toInternalURL(),
    }))
  },
  get fileTransfer() {
    return orNull(page().FileTransfer, buildFileTransfer)
  },
  get fileOpener() {
    return orNull(page().cordova?.plugins?.fileOpener2, (opener) => ({
      open: (address: string, mimeType: string) =>
        answerOf<void>((success, error) => opener.open(address, mimeType, { success, error })),
    }))
  },
  get fileChooser() {
    return orNull(page().chooser, (chooser) => ({
      async choose() {
        const file = await chooser.getFileMetadata()
        // Choosing nothing becomes a rejection, so a result has an address and a name.
        if (!file) throw new Error('No file chosen')
        return { address: file.uri, name: file.name }
      },
    }))
  },
  get network() {
    // Some browsers have a `navigator.connection` of their own, so it counts only when Cordova is
    // present.
    return orNull(this.isPresent ? browser().connection : null, ({ type = '' }) => ({
      type,
      isOnline: type !== CONNECTION_TYPES.NONE,
    }))
  },
  get device() {
    return page().device ?? null
  },
  get keyboard() {
    return orNull(
      page().Keyboard,
      (keyboard): Keyboard => ({
        hide: () => keyboard.hide(),
        hideAccessoryBar: (isHidden) => keyboard.hideFormAccessoryBar(isHidden),
        disableScroll: (isDisabled) => keyboard.disableScroll(isDisabled),
      }),
    )
  },
  get splashScreen() {
    return browser().splashscreen ?? null
  },
  get push() {
    return orNull(page().PushNotification, (plugin) => ({
      register: (options: PushOptions, handlers: PushHandlers) =>
        registerForPush(plugin, options, handlers),
    }))
  },
  get statusBar() {
    return page().StatusBar ?? null
  },
}
