import type angular from 'angular'
import { getAsset, getProject } from '~/app/model/selectors'
import { toStringStatic as nameOfAsset } from '~/assets/domain/asset'
import type { PermissionState } from '~/auth/permissions/permission-state'
import type { CaptureOutcome } from '~/core-utilities/device-services/phone-capture'
import { getAsLink, getAsString, getId } from '~/core-utilities/links'
import type { ToastType } from '~/core-utilities/toast'
import { getDomainClass } from '~/domain/redux-utils'
import { FILE_USAGE } from '~/files/file-usage'
import { ADD_FILE_TO_REQUIREMENT } from '~/files/uploads/pending-upload'
import type { FileRequest, Selection } from '~/files/uploads/uploader-factory'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/requirements/logger'
import { checkCanAddFile } from '~/requirements/status-permissions'
import { TaskType } from '~/tasks/task-type'
import { FILE_WAYS, type FileWay } from './file-ways'
import { getStatusRefusal } from './upload-refusal'

const logger = buildLogger('uploads')

interface FileRequirementClass {
  /** Without a path while the record lacks what is above it. */
  $generateFileRequest(requirement: object): Omit<FileRequest, 'path'> & { path: string | null }
}

type Requirement = object & { status?: string | null }

interface Options {
  taskType: TaskType
  /** The rights of the member, once they are known. */
  whenRightsKnown(): Promise<PermissionState>
  /** Asked before files from a browser's dialog are sent; it tells the member why not. */
  mayAdd(requirement: Requirement): Promise<boolean>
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

  /** Those that the device has. Nobody hands in anything for a template. */
  get ways() {
    const names = this.isOfTemplate ? [] : (Object.keys(FILE_WAYS) as FileWay[])
    const offered = names.filter((name) => FILE_WAYS[name].isOffered())
    return Object.fromEntries(
      offered.map((name) => [name, (requirement: Requirement) => this.pick(requirement, name)]),
    ) as Partial<Record<FileWay, (requirement: Requirement) => unknown>>
  }

  /** Whether the member has the right to add a file, as soon as that is known. They are told when not. */
  async isAllowed(requirement: Requirement) {
    const { taskType, whenRightsKnown } = this.options
    if (!this.isOfTemplate) {
      const { hasPermission, roleData } = await whenRightsKnown()
      if (checkCanAddFile(hasPermission, roleData, requirement.status, taskType)) return true
    }
    this.refuse(requirement)
    return false
  }

  refuse(requirement: Requirement) {
    if (this.isOfTemplate) this.tell('tasks.template.upload.error.message', undefined, 'warning')
    else this.tell('requirements.files.upload.denied.message', { name: getAsString(requirement) })
  }

  /** Whether finished work takes no more files; the member is told. */
  isClosed(...records: Parameters<typeof getStatusRefusal>) {
    const refusal = getStatusRefusal(...records)
    if (refusal) this.tell(refusal)
    return refusal !== null
  }

  private get isOfTemplate() {
    return this.options.taskType === TaskType.TEMPLATE
  }

  private tell(messageId: MessageKey, messageParams?: object, type: ToastType = 'error') {
    this.services.$toast.showI18nMessage({ messageId, messageParams, type })
  }

  /** Each file finds its own place in the requirement. */
  async send(requirement: object, selection: Selection, fromCamera?: boolean) {
    if (!this.requestPlace(requirement).path) {
      this.tell('files.request.error.message')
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

  private async pick(requirement: Requirement, way: FileWay) {
    const picker = this.services.FilePickerFactory(this.scope, {
      awaitShot: (take) => this.buildUploader(requirement).awaitShot(take),
      onSuccess: (picked, fromCamera) =>
        Array.isArray(picked)
          ? this.sendChosen(requirement, picked)
          : this.sendCaptured(requirement, picked, fromCamera),
    })
    try {
      const place: [string, string] = [this.getFolder(), getAsString(requirement) || 'file']
      await FILE_WAYS[way].open(picker, place)
    } catch (err) {
      logger.warn({ err }, 'No file came from the device')
    }
  }

  /** Of a browser's dialog, or dropped: the queue tells what becomes of them. */
  async sendChosen(requirement: Requirement, files: File[], mayAdd = this.options.mayAdd) {
    if (files.length > 0 && (await mayAdd(requirement))) this.sendAndLog(requirement, { files })
  }

  private sendCaptured(requirement: object, captured: CaptureOutcome, fromCamera?: boolean) {
    if (captured.file) this.sendAndLog(requirement, captured, fromCamera)
    // Most often the member changed their mind; of a photo that was lost the picker has told.
    else logger.warn({ err: captured }, 'The device gave no file')
  }

  private sendAndLog(...sent: Parameters<RequirementUploads['send']>) {
    // The queue tells the member.
    this.send(...sent).catch((err) => logger.warn({ err }, 'An upload did not start'))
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
