import type angular from 'angular'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { isFileAddress, openFileWindow } from '~/core-utilities/file-dialog/file-address'
import { getCollection, getId } from '~/core-utilities/links'
import { fileIsImage } from '~/files/file-kinds'
import { FILE_COLLECTION } from '~/files/names'
import { type Services, withServices } from '~/platform/services'
import { orderImages, type ViewedFile } from './image-order'
import template from './photo-zoom.html?raw'

const ERRORS = { IN_PROGRESS: 'IN_PROGRESS', CANCELLED: 'CANCELLED', ERROR: 'ERROR' } as const

interface PreviewOptions {
  /** The list that the file belongs to. */
  files?: readonly ViewedFile[]
  /** The name of a download. */
  name?: string
}

/** Opens a file to look at: pictures in the app, all others where the device shows them. */
export class FilePreviewService {
  readonly ERRORS = ERRORS

  constructor(
    private readonly services: Pick<Services, '$q' | '$modal' | '$download' | 'FileDomain'>,
  ) {}

  openPreviewer(file: ViewedFile, { files, name }: PreviewOptions = {}): angular.IPromise<unknown> {
    const { $q, $modal } = this.services
    if (fileIsImage(file))
      return $modal.show({
        template,
        animation: 'fade-in',
        controller: 'ImageZoomDialogController',
        controllerAs: 'photoZoom',
        focusFirstInput: false,
        locals: { imageUrls: orderImages(file, files), currentIndex: 0 },
      })
    if (getCollection(file) !== FILE_COLLECTION) return $q.reject(ERRORS.ERROR)
    return $q.resolve(this.openFile(getId(file) ?? '', name))
  }

  /** Callers may call it when they leave; nothing waits. */
  cancel() {}

  private async openFile(id: string, name?: string) {
    const { FileDomain, $download } = this.services
    try {
      const url = await FileDomain.getUrl(id)
      if (typeof url !== 'string' || !isFileAddress(url)) return ERRORS.ERROR
      if (isPhoneBuild()) return await $download.promptDownload(url, name, { autoOpen: true })
      // So long after the tap, a browser may refuse another window.
      if (!openFileWindow(url)) await $download.promptDownload(url, name)
      return undefined
    } catch (error) {
      console.warn('open failed', error)
      return ERRORS.ERROR
    }
  }
}

export const buildFilePreviewService = withServices(
  ['$q', '$modal', '$download', 'FileDomain'],
  (services) => new FilePreviewService(services),
)

declare module '~/platform/services' {
  interface Services {
    filePreviewService: FilePreviewService
  }
}
