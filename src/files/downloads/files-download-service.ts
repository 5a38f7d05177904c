/*
 * Asks the server for a zip of an item's files and brings the answer to the user. The public
 * methods only pick a collection and a filter; one shared path sends the request, adds the note
 * and reacts to the status. Two promises run side by side: the handle drives the note in the
 * panel, and the returned one goes to the caller. An answer that the zip is still in the making
 * passes the handle on to the job service, which then settles it.
 */
import type angular from 'angular'
import { firstValueFrom } from 'rxjs'
import { isWebBuild } from '~/core-utilities/build-target'
import { ZIP_API_URL } from '~/core-utilities/constants'
import { openFileWindow } from '~/core-utilities/file-dialog/file-address'
import { isRecord } from '~/core-utilities/is-record'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { HttpResponse } from '~/platform/http-client'
import { type Services, withServices } from '~/platform/services'
import { TaskType } from '~/tasks/task-type'
import type { ZipJob } from './zip-job'
import { type ZipFilter, type ZippedCollection, zipFactories } from './zip-requests'

/** What the server says to a zip that was asked for: it is there, or in the making. */
interface ZipAnswer extends Partial<ZipJob> {
  url?: string
  zipRef?: string
  filename?: string
}

const FILES: ZipFilter = { isArchived: false }
const WITH_FOLDERS: ZipFilter = { ...FILES, useTaskFolders: true }

/**
 * Only the asset type leads to the asset collections. Other types, templates among them, fall to
 * the second one.
 */
const collectionFor = (
  taskType: TaskType,
  asset: ZippedCollection,
  other: ZippedCollection,
): ZippedCollection => (taskType === TaskType.ASSET ? asset : other)

const SERVICES = [
  '$q',
  '$ngRedux',
  '$toast',
  '$translate',
  '$download',
  'NotificationService',
  'AwsS3MultiFileService',
] as const

/** Gives all files of an item as one zip. Its note in the panel follows the zip to its end. */
export class FilesDownloadService {
  constructor(private readonly services: Pick<Services, (typeof SERVICES)[number]>) {}

  downloadProjectFiles(id: string | null, name: string, taskType: TaskType) {
    return this.download(
      collectionFor(taskType, 'asset-projects', 'projects'),
      id,
      name,
      WITH_FOLDERS,
    )
  }

  /** Null stands for the tasks without a milestone. */
  downloadMilestoneFiles(
    projectId: string | null,
    milestone: string | null | undefined,
    name: string,
    taskType: TaskType,
  ) {
    const collection = collectionFor(taskType, 'asset-projects', 'projects')
    // Undefined leaves the milestone out of the filter, whereas null is kept and sent. Treating
    // the two alike would change which tasks the zip covers.
    const filter = milestone === undefined ? WITH_FOLDERS : { ...WITH_FOLDERS, milestone }
    return this.download(collection, projectId, name, filter)
  }

  downloadTaskFiles(id: string | null, name: string, taskType: TaskType) {
    return this.download(collectionFor(taskType, 'asset-tasks', 'tasks'), id, name, FILES)
  }

  downloadRequirementFiles(id: string | null, name: string, taskType: TaskType) {
    const collection = collectionFor(taskType, 'asset-file-requirements', 'file-requirements')
    return this.download(collection, id, name, FILES)
  }

  private download(
    collection: ZippedCollection,
    id: string | null,
    name: string,
    filterOptions: ZipFilter,
  ): angular.IPromise<unknown> {
    const { $q, $ngRedux, NotificationService } = this.services
    // Without an id there is neither a request nor a note, and the caller gets null.
    if (!id) return $q.resolve(null)
    const answer$ = zipFactories[collection].sendRequest(
      { id, filterData: { filterOptions } },
      $ngRedux.getState(),
    )
    const handle = $q.defer<unknown>()
    NotificationService.addNotification({
      name: `Zipping ${name} files`,
      removal: NotificationService.REMOVAL.ALWAYS,
      promise: handle.promise,
    })
    // Wrapping the native promise in $q makes the callbacks run within a digest, so views notice
    // the outcome. Only the first answer of the stream is used.
    const done = $q.resolve(firstValueFrom(answer$)).then(
      (answer) => this.handOver(answer, handle),
      (error) => {
        console.warn('FilesDownloadService.__downloadFiles failed', error)
        // The note prefers the server's own message, while the caller is given the error as it
        // came.
        handle.reject(error?.response?.message ?? error)
        return $q.reject(error)
      },
    )
    // The note tells of a failure, so nobody has to listen.
    done.catch(() => {})
    return done
  }

  private handOver({ status, response }: HttpResponse, handle: angular.IDeferred<unknown>) {
    const { $q, $toast, $translate, $download } = this.services
    // What is left after the three named fields is the job, so its zipKey and fileName stay
    // together. A body that is no record, such as the null of a 204, gives an empty answer.
    const { url, zipRef, filename = '', ...job }: ZipAnswer = isRecord(response) ? response : {}
    if (status === 204) {
      const messageId = 'files.not.found.message'
      $toast.showI18nMessage({ messageId, type: TOAST_TYPES.info })
      const text = $translate.text(messageId)
      handle.resolve(text)
      return $q.resolve(text)
    }
    // From here on the job ends the handle, and the caller receives the promise of that same
    // handle.
    if (status === 201) return this.startZipTaskObserver(job as ZipJob, handle)
    if (status === 200 && (url || zipRef)) {
      // The note ends as soon as the zip is there, before the prompt or window, whose outcome
      // doesn't reach it.
      handle.resolve(null)
      if (url) return $download.promptDownload(url, filename)
      // URLSearchParams encodes both values: "A&B #2.zip" becomes "A%26B+%232.zip".
      const query = new URLSearchParams({ ref: zipRef ?? '', downloadas: filename })
      const address = `${ZIP_API_URL}/files/?${query}`
      // So long after the tap, a browser may refuse another window.
      if (isWebBuild() && openFileWindow(address)) return $q.resolve(null)
      return $download.promptDownload(address, filename)
    }
    const text = $translate.text('files.request.error.message')
    handle.reject(text)
    return $q.reject(text)
  }

  private startZipTaskObserver(job: ZipJob, handle: angular.IDeferred<unknown>) {
    // Creating a job throws at once when the key is missing. The note then fails with that error,
    // but the caller's promise resolves with undefined.
    try {
      return this.services.AwsS3MultiFileService.create(job, handle)
    } catch (error) {
      console.warn('FilesDownloadService:AwsS3MultiFileService.create failed', error)
      handle.reject(error)
      return this.services.$q.resolve(undefined)
    }
  }
}

export const buildFilesDownloadService = withServices(
  SERVICES,
  (services) => new FilesDownloadService(services),
)

/**
 * Adds the service to the shared Services type, so that withServices and injected code can name it
 * with its type.
 */
declare module '~/platform/services' {
  interface Services {
    FilesDownloadService: FilesDownloadService
  }
}
