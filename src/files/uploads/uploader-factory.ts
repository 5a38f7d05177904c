import type angular from 'angular'
import type { TellPlace } from '~/core-utilities/device-services'
import { isRecord } from '~/core-utilities/is-record'
import { mapInSlices } from '~/core-utilities/map-in-slices'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { FileUsage } from '~/files/file-usage'
import { buildLogger } from '~/files/logger'
import { injectable } from '~/platform/services'
import { buildGenerateExifData, describeMoment } from './exif-data'
import type { NewUpload, PendingUploadRecord } from './pending-upload'

const logger = buildLogger('uploads')

/** Where a new file goes. */
export interface FileRequest extends Pick<NewUpload, 'path' | 'name' | 'filename' | 'bucket'> {
  firebasePath?: string | null
}

export interface UploaderOptions {
  /** The item that the uploads belong to. */
  getModelId(): string | undefined
  /** Without extension. */
  getFilename?(): string
  /** Asked anew for each file. */
  generateFileRequest(): FileRequest
  usage?: FileUsage
  onSuccess?: string
  onSuccessLocals?: object | null
  /** Asked at each selection, unless there are fixed locals. */
  getLocals?(): object
  afterUploadStarted?(record: PendingUploadRecord | undefined, file: File, key: number): void
}

/** One file with the address of the app's copy, as a phone gives it, or the files of a browser. */
export interface Selection {
  file?: File
  uri?: string | null
  /** By which its member has chosen it: the copy has another. */
  name?: string
  files?: ArrayLike<File>
}

export interface Uploader {
  /** Queues and starts what was picked. A picture from the camera gets its place before it starts. */
  onSuccess(selection: unknown, fromCamera?: boolean): Promise<unknown> | undefined
  /** Takes a photo with the camera of a phone, which may end the app meanwhile. */
  awaitShot<Result>(take: (tellPlace?: TellPlace) => PromiseLike<Result>): PromiseLike<Result>
  onError(error: unknown): void
  retryUploads(): Promise<void> | undefined
  /** Begins once there is an id, and stays with it. */
  bindUploadsToScope(
    scope: angular.IScope,
    options: { controllerAs?: string; pendingUploadsName: string },
  ): void
}

/** Gives screens their handlers for picked files. */
export interface UploaderFactory {
  (options: UploaderOptions): Uploader
  generateExifData: ReturnType<typeof buildGenerateExifData>
}

export const buildUploaderFactory = injectable(
  ['PersistentUploaderService', 'DeviceServices', '$toast'],
  (queue, DeviceServices, $toast): UploaderFactory => {
    const generateExifData = buildGenerateExifData({ DeviceServices, $toast })

    const configure = (options: UploaderOptions): Uploader => {
      const { getModelId, getFilename, generateFileRequest, usage, onSuccess } = options

      const findLocals = () => {
        const { onSuccessLocals, getLocals } = options
        return isRecord(onSuccessLocals) ? onSuccessLocals : (getLocals?.() ?? null)
      }
      const describe = (onSuccessLocals: object | null, more?: Partial<NewUpload>): NewUpload => ({
        ...generateFileRequest(),
        modelId: getModelId(),
        filename: getFilename?.() ?? null,
        usage,
        onSuccess,
        onSuccessLocals,
        ...more,
      })
      const start = (file: File, key: number) => {
        const started = queue.upload(key)
        options.afterUploadStarted?.(queue.getFileData(key), file, key)
        return started
      }
      const addAndStart = async (file: File, data: NewUpload) =>
        start(file, queue.addFile(file, data))

      /** A member may choose hundreds of photos, and goes on at once. */
      const addAndStartAll = async (files: readonly File[], locals: object | null) => {
        const chosenAt = Date.now()
        const starts = await mapInSlices(files, (file) => {
          const started = addAndStart(file, describe(locals, { chosenAt }))
          // It may fail before all the others have begun, and is heard of then.
          started.catch(() => {})
          return started
        })
        return Promise.all(starts)
      }

      /** The queue has the picture before anybody knows where it was taken: that may take long. */
      const addShot = async (file: File, data: NewUpload) => {
        const key = queue.addFile(file, {
          ...data,
          metadata: describeMoment(),
          isLocating: true,
        })
        const { metadata } = await generateExifData()
        queue.addMetadata(key, metadata)
        // A refused start waits in the queue.
        await start(file, key).catch(() => {})
      }

      const onError = (err: unknown) => logger.warn({ err }, 'failed to save file')

      /** A file without content would pass for what was asked for. */
      const leaveOutEmpty = (files: readonly File[], chosenName?: string) => {
        const [empty, ...more] = files.filter(({ size }) => size === 0)
        if (!empty) return files
        $toast.showI18nMessage({
          messageId: 'files.empty.message',
          messageParams: { name: chosenName ?? empty.name, count: 1 + more.length },
          type: TOAST_TYPES.error,
        })
        return files.filter(({ size }) => size !== 0)
      }

      return {
        onSuccess(selection, fromCamera) {
          const picked: Selection = isRecord<Selection>(selection) ? selection : {}
          const { file, uri, files } = picked
          const locals = findLocals()
          if (file && leaveOutEmpty([file], picked.name).length === 0) return undefined
          if (file && fromCamera) {
            addShot(file, describe(locals, { fileUri: uri })).catch(onError)
            return undefined
          }
          if (file) return addAndStart(file, describe(locals, { fileUri: uri }))
          if (files?.length) return addAndStartAll(leaveOutEmpty(Array.from(files)), locals)
          return Promise.reject(new Error('Must provide a file or FileList to upload'))
        },
        awaitShot: (take) => queue.awaitShot?.(describe(findLocals()), take) ?? take(),
        onError,
        retryUploads: () => queue.tryUploads?.(),
        bindUploadsToScope(scope, { controllerAs, pendingUploadsName }) {
          const stop = scope.$watch(getModelId, (id?: string) => {
            if (!id) return
            stop()
            queue.bindToScope(scope, pendingUploadsName, id, controllerAs)
          })
        },
      }
    }
    return Object.assign(configure, { generateExifData })
  },
)
