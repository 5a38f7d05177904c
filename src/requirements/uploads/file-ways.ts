import { isIosBuild } from '~/core-utilities/build-target'
import { supportsCamera, supportsVideo } from '~/core-utilities/device-services/device'
import type { FilePicker } from '~/core-utilities/file-dialog/file-picker'
import type { MessageKey } from '~/i18n/en'

interface Way {
  /** In menus. */
  label: MessageKey
  /** Whether the device has it. */
  isOffered(): boolean
  open(picker: FilePicker, place: [folder: string, name: string]): PromiseLike<unknown> | undefined
}

export type FileWay = 'camera' | 'video' | 'upload' | 'photos'

/** The ways to add files to a requirement, in the order of menus. */
export const FILE_WAYS: Readonly<Record<FileWay, Way>> = {
  camera: {
    label: 'requirements.files.buttons.camera.label',
    isOffered: supportsCamera,
    open: (picker, place) => picker.openCamera(...place),
  },
  video: {
    label: 'requirements.files.buttons.video.label',
    isOffered: supportsVideo,
    open: (picker, place) => picker.openVideo(...place),
  },
  /** The device's own dialog for files. */
  upload: {
    label: 'requirements.files.buttons.upload.label',
    isOffered: () => true,
    open: (picker, place) => picker.pickLocalFile(true) ?? picker.uploadMobileFile(...place),
  },
  photos: {
    label: 'requirements.files.buttons.upload.label.ios',
    isOffered: isIosBuild,
    open: (picker, place) => picker.uploadMobileIOSFile(...place),
  },
}
