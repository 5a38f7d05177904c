/*
 * Builds the pickers by which screens get files, from the browser's dialog or from a phone's
 * camera, recorder, gallery and file chooser. Everything on a phone goes through one wrapper,
 * which lets a single call run at a time, checks support where needed, shows a message for a lost
 * shot and hands the outcome to onSuccess. The browser's dialog goes around that wrapper and gives
 * its files to onSuccess directly. The lock is shared by all pickers of a factory, while callbacks
 * belong to the picker of one screen.
 */
import type angular from 'angular'
import { isWebBuild } from '~/core-utilities/build-target'
import { platform } from '~/core-utilities/device-services/device'
import type { CaptureOutcome } from '~/core-utilities/device-services/phone-capture'
import type { TellPlace } from '~/core-utilities/device-services/phone-storage'
import { isDeviceFull } from '~/core-utilities/failures'
import { isRecord } from '~/core-utilities/is-record'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { MessageKey } from '~/i18n/en'
import { CameraForbidden } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { buildOpenOnce } from './open-once'

/**
 * The functions are taken off this object when the picker is built: they run without it as `this`,
 * and one that is replaced later goes unnoticed.
 */
interface FilePickerOptions {
  /** The folder and name of a shot, below the app's storage on the phone. */
  getNewFilePath?(): string
  /**
   * Asked at each opening for which the caller gives no name, or an empty one.
   */
  getNewFileName?(): string
  /** Takes the files of the browser, or what a phone captured and whether it wants its place and time. */
  onSuccess(picked: File[] | CaptureOutcome, fromCamera?: boolean): unknown
  /**
   * On a phone its return value becomes the result of the call, so the caller sees a failure only
   * if this throws or rejects in turn.
   */
  onError?(error: unknown): unknown
  /** Goes around the camera and the recorder: a phone may end the app while they are open. */
  awaitShot?: AwaitShot
}

/**
 * It has to call `take` and pass on its result: the capture and onSuccess both run inside. Through
 * `tellPlace` it can learn the address of a shot before the shot is handled.
 */
type AwaitShot = <Result>(
  take: (tellPlace?: TellPlace) => PromiseLike<Result>,
) => PromiseLike<Result>

type Capture = (path?: string, name?: string) => angular.IPromise<unknown>

/** The one way in which screens get files from the member. */
export interface FilePicker {
  /**
   * In a browser this gives the files, or null; on a phone, whatever onSuccess or onError
   * returned.
   */
  pickFile(allowAllTypes?: boolean, allowMultiple?: boolean): angular.IPromise<unknown> | undefined
  /** In a browser only. */
  pickLocalFile(allowMultiple?: boolean): angular.IPromise<File[] | null> | undefined
  showDesktopUploadMenu: FilePicker['pickFile']
  supportsPickLocalFile(): boolean
  openCamera: Capture
  openVideo: Capture
  uploadMobileFile: Capture
  uploadMobileIOSFile: Capture
  showMobileUploadMenu(): angular.IPromise<unknown>
}

export type FilePickerFactory = (scope: angular.IScope, options: FilePickerOptions) => FilePicker

export const buildFilePickerFactory = injectable(
  ['$q', '$contextMenu', '$toast', 'DeviceServices', 'FileDialog'],
  ($q, $contextMenu, $toast, DeviceServices, FileDialog): FilePickerFactory => {
    const tell = (messageId: MessageKey) =>
      $toast.showI18nMessage({ messageId, type: TOAST_TYPES.error })

    // A refusal may come as an outcome or as a rejection, so both paths ask here; other errors
    // pass without a message.
    const tellForbidden = (error: unknown) => {
      if (error instanceof CameraForbidden) tell('files.mobile.camera.forbidden.message')
    }

    /** A device that is full gives the error of its file system; a member who leaves the camera, a text. */
    const tellLost = (outcome: CaptureOutcome & { fileError?: string; code?: number }) => {
      // This goes before the check below, which would drop a refusal that has neither field.
      tellForbidden(outcome)
      if (!outcome?.fileError && !outcome?.code) return
      tell(isDeviceFull(outcome) ? 'failure.device.full.message' : 'files.request.error.message')
    }

    // Made once for the factory and not for each picker, so that taps on different screens share
    // one lock.
    const openOnce = buildOpenOnce()

    return (scope, options) => {
      if (!isRecord(options))
        throw new Error(
          'FilePickerFactory requires an options object specifying the onSuccess and onError functions to handle when a file is selected',
        )
      const { onSuccess, onError, getNewFilePath, getNewFileName, awaitShot } = options

      // Makes one method of the picker from a call to the device. The defaults suit a call that
      // needs no check of support and nothing around it.
      const capture =
        (
          take: (
            path: string | undefined,
            name: string | undefined,
            tellPlace: TellPlace,
          ) => Promise<CaptureOutcome> | undefined,
          fromCamera: boolean,
          getProblem: () => string | null = () => null,
          around: AwaitShot = (open) => open(),
        ): Capture =>
        (path, name) =>
          openOnce((onClose) => {
            // Asked only when the lock lets a call through, so a repeated tap uses up no new name.
            // Empty texts fall back to the options too.
            const place = [path || getNewFilePath?.(), name || getNewFileName?.()] as const
            const problem = getProblem()
            // This rejection goes straight to the caller, without a message or onError.
            if (problem) return $q.reject(problem)
            const open = async (tellPlace?: TellPlace) => {
              const outcome = await take(...place, (address) => {
                // The device is free once it tells the place, so the next tap may open it while
                // this shot is still being handled.
                onClose()
                return tellPlace?.(address)
              })
              // A device without the method gives undefined, which becomes an empty object. Failed
              // outcomes go on as well, so onSuccess has to check what it gets.
              tellLost(outcome ?? {})
              return onSuccess(outcome ?? {}, fromCamera)
            }
            // $q makes the result settle within a digest. What onSuccess throws or rejects with
            // ends up here too.
            const taken = $q.resolve(around(open)).catch((error) => {
              tellForbidden(error)
              return $q.reject(error)
            })
            return onError ? taken.catch(onError) : taken
          })

      const unless = (isSupported: boolean | undefined, operation: string, device: string) =>
        isSupported
          ? null
          : `FilePickerFactory.${operation} ${device} not supported on current platform`

      const openCamera = capture(
        (...place) => DeviceServices.capturePhoto?.(...place),
        true,
        () => unless(DeviceServices.supportsCamera(), 'openCamera', 'camera'),
        awaitShot,
      )
      const openVideo = capture(
        (...place) => DeviceServices.captureVideoStream?.(...place),
        false,
        () => unless(DeviceServices.supportsVideo(), 'openVideo', 'video'),
        awaitShot,
      )
      const uploadMobileFile = capture(
        (...place) => DeviceServices.captureMobileFile?.(...place),
        true,
      )
      // This device call takes the place as its fourth argument, so the arguments can't simply be
      // spread as above.
      const uploadMobileIOSFile = capture(
        (path, name, tellPlace) =>
          DeviceServices.selectPhotoFromGallery?.(path, name, true, tellPlace),
        true,
      )

      // A dialog settles its promise only once, so each pick needs a new one.
      const pickLocalFile: FilePicker['pickLocalFile'] = (allowMultiple) => {
        if (!isWebBuild()) return undefined
        const dialog = new FileDialog()
        // When the screen goes, an open dialog settles with null, and onSuccess is not called.
        scope.$on('$destroy', () => dialog.dispose())
        return dialog.open(allowMultiple).then((files) => {
          try {
            // Null means that the dialog was left; an empty list still counts as a choice.
            if (files) onSuccess(files)
          } catch (error) {
            // The files are returned even so: a failing onSuccess does not reject the pick.
            onError?.(error)
          }
          return files
        })
      }

      return {
        pickLocalFile,
        openCamera,
        openVideo,
        uploadMobileFile,
        uploadMobileIOSFile,
        supportsPickLocalFile: isWebBuild,
        pickFile: (_allowAllTypes, allowMultiple) =>
          isWebBuild() ? pickLocalFile(allowMultiple) : uploadMobileFile(),
        showDesktopUploadMenu: (_allowAllTypes, allowMultiple) =>
          pickLocalFile(Boolean(allowMultiple)),
        showMobileUploadMenu: () =>
          $contextMenu.show({
            titleMessageId: 'files.mobile.upload.title.label',
            cancelMessageId: 'defaults.context.cancel.label',
            actions: [
              { messageId: 'files.mobile.camera.label', action: () => openCamera() },
              { messageId: 'files.mobile.video.label', action: () => openVideo() },
              ...[uploadMobileFile, ...(platform.isIOS() ? [uploadMobileIOSFile] : [])].map(
                (choose) => ({
                  messageId: 'files.mobile.select.label' as const,
                  // Called without arguments, so that nothing the menu may pass is taken for a
                  // path or name.
                  action: () => choose(),
                }),
              ),
            ],
          }),
      }
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    FilePickerFactory: FilePickerFactory
  }
}
