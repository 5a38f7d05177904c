import type angular from 'angular'
import { getAsset, getProject } from '~/app/model/selectors'
import { toStringStatic as nameOfAsset } from '~/assets/domain/asset'
import type { CaptureOutcome } from '~/core-utilities/device-services/phone-capture'
import type { FilePicker } from '~/core-utilities/file-dialog/file-picker'
import { getAsLink, getAsString, getId } from '~/core-utilities/links'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { getDomainClass } from '~/domain/redux-utils'
import { FILE_USAGE } from '~/files/file-usage'
import { ADD_FILE_TO_REQUIREMENT } from '~/files/uploads/pending-upload'
import type { FileRequest, Selection } from '~/files/uploads/uploader-factory'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/requirements/logger'
import { TaskType } from '~/tasks/task-type'

const logger = buildLogger('uploads')

interface FileRequirementClass {
  /** Without a path while the record lacks what is above it. */
  $generateFileRequest(requirement: object): Omit<FileRequest, 'path'> & { path: string | null }
}

type Place = [folder: string, name: string]

interface Options {
  taskType: TaskType
  /** Asked before files from a browser's dialog are sent; it tells the member why not. */
  mayAdd(requirement: object): boolean | Promise<boolean>
}

/** The ways by which one page hands in files for requirements, given as records of either kind. */
export class RequirementUploads {
  constructor(
    private readonly services: Pick<
      Services,
      '$ngRedux' | '$toast' | 'FilePickerFactory' | 'PersistentUploaderFactory'
    >,
    private readonly scope: angular.IScope,
    private readonly options: Options,
  ) {}

  openCamera(requirement: object) {
    return this.pick(requirement, (picker, place) =>
      this.buildUploader(requirement).awaitShot(() => picker.openCamera(...place)),
    )
  }

  openVideo(requirement: object) {
    return this.pick(requirement, (picker, place) => picker.openVideo(...place))
  }

  /** The device's own dialog for files. */
  chooseFiles(requirement: object) {
    return this.pick(
      requirement,
      (picker, place) => picker.pickLocalFile(true) ?? picker.uploadMobileFile(...place),
    )
  }

  choosePhotos(requirement: object) {
    return this.pick(requirement, (picker, place) => picker.uploadMobileIOSFile(...place))
  }

  /** Each file finds its own place in the requirement. */
  async send(requirement: object, selection: Selection, fromCamera?: boolean) {
    if (!this.requestPlace(requirement).path) {
      const { $toast } = this.services
      $toast.showI18nMessage({ messageId: 'files.request.error.message', type: TOAST_TYPES.error })
      throw new Error('The requirement does not say where its files belong')
    }
    await this.buildUploader(requirement).onSuccess(selection, fromCamera)
  }

  private buildUploader(requirement: object) {
    return this.services.PersistentUploaderFactory({
      getModelId: () => getId(requirement) ?? undefined,
      getFilename: () => getAsString(requirement) ?? '',
      generateFileRequest: () => this.requestPlace(requirement) as FileRequest,
      usage: FILE_USAGE.GALLERY,
      onSuccess: ADD_FILE_TO_REQUIREMENT,
      onSuccessLocals: getAsLink(requirement),
    })
  }

  private async pick(
    requirement: object,
    open: (picker: FilePicker, place: Place) => PromiseLike<unknown> | undefined,
  ) {
    const picker = this.services.FilePickerFactory(this.scope, {
      onSuccess: (picked, fromCamera) =>
        Array.isArray(picked)
          ? this.sendChosen(requirement, picked)
          : this.sendCaptured(requirement, picked, fromCamera),
    })
    try {
      await open(picker, [this.getFolder(), getAsString(requirement) || 'file'])
    } catch (err) {
      logger.error({ err }, 'No file came from the device')
    }
  }

  /** Of a browser's dialog, or dropped: the queue tells what becomes of them. */
  async sendChosen(requirement: object, files: File[], mayAdd = this.options.mayAdd) {
    if (files.length > 0 && (await mayAdd(requirement))) this.sendAndLog(requirement, { files })
  }

  private sendCaptured(requirement: object, captured: CaptureOutcome, fromCamera?: boolean) {
    if (captured.file) this.sendAndLog(requirement, captured, fromCamera)
    // Most often the member changed their mind; of a photo that was lost the picker has told.
    else logger.warn({ err: captured }, 'The device gave no file')
  }

  private sendAndLog(...sent: Parameters<RequirementUploads['send']>) {
    // The queue tells the member.
    this.send(...sent).catch((err) => logger.error({ err }, 'An upload did not start'))
  }

  private requestPlace(requirement: object) {
    const requirementClass = getDomainClass(requirement) as unknown as FileRequirementClass
    return requirementClass.$generateFileRequest(requirement)
  }

  /** Where a phone keeps its copy. */
  private getFolder() {
    const state = this.services.$ngRedux.getState()
    const name =
      this.options.taskType === TaskType.ASSET
        ? nameOfAsset(getAsset(state))
        : getProject(state)?.name
    return name || 'tmp'
  }
}
