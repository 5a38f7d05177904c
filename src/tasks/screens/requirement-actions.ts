import type angular from 'angular'
import type { DragEvent } from 'react'
import { getProject } from '~/app/model/selectors'
import { areRightsKnown, type PermissionState } from '~/auth/permissions/permission-state'
import {
  type MenuEntry,
  menuEntry,
  showContextMenuByPermission,
  withTarget,
} from '~/core-components/overlays/context-menu'
import { isIosBuild } from '~/core-utilities/build-target'
import { supportsCamera, supportsVideo } from '~/core-utilities/device-services/device'
import { getAsLink, getAsString, getLinkId } from '~/core-utilities/links'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import {
  confirmRequirementDeletion,
  deleteRequirementEntry,
} from '~/requirements/requirement-menus'
import {
  type FileRequirement,
  isFileRequirement,
  isFormRequirement,
  type RequirementRecord,
} from '~/requirements/requirement-record'
import { checkCanAddFile } from '~/requirements/status-permissions'
import { showModal as showInfo } from '~/requirements/store/info-modal'
import { getReqList } from '~/requirements/store/lists'
import { createFileDialogs, createFormDialogs } from '~/requirements/store/requirement-dialogs'
import { RequirementUploads } from '~/requirements/uploads/requirement-uploads'
import { getStatusRefusal } from '~/requirements/uploads/upload-refusal'
import { getFilesPermission } from '~/tasks/task-permissions'
import { TaskType } from '~/tasks/task-type'

export const REQUIREMENT_SERVICES = [
  '$ngRedux',
  '$popup',
  '$toast',
  'FilePickerFactory',
  'FilesDownloadService',
  'PersistentUploaderFactory',
  'parentStatusService',
] as const

interface Page {
  services: Pick<Services, (typeof REQUIREMENT_SERVICES)[number]>
  scope: angular.IScope
  taskType: TaskType
  /** Live. */
  task: object & { $id: string; status?: string | null }
  getRights(): PermissionState
  whenRightsKnown(): Promise<PermissionState>
}

const NEW_FILE_REQUIREMENT = { minimumFileCount: 0, maximumFileCount: 1, countIsEnforced: false }

/** What can be done with all that a task asks for, on the page of the task. */
export class RequirementActions {
  private readonly uploads: RequirementUploads

  constructor(private readonly page: Page) {
    const { services, scope, taskType } = page
    this.uploads = new RequirementUploads(services, scope, {
      taskType,
      mayAdd: async (requirement) =>
        !this.tellStatusRefusal() && this.isAllowedToAdd(requirement as FileRequirement),
    })
  }

  /** For the view; they change nothing that the page's template shows. */
  get handlers() {
    const { uploads } = this
    const on =
      (act: (requirement: RequirementRecord) => unknown) =>
      (_event: unknown, requirement: RequirementRecord) =>
        void act(requirement)
    return {
      onAddFileRequirement: () => this.addFileRequirement(),
      onAddFormRequirement: () => this.addFormRequirement(),
      onItemContextMenu: on((requirement) => this.showMenu(requirement)),
      onCameraButtonClick: on((requirement) => uploads.openCamera(requirement)),
      onVideoButtonClick: on((requirement) => uploads.openVideo(requirement)),
      onUploadButtonClick: on((requirement) => uploads.chooseFiles(requirement)),
      onUpIOSButtonClick: on((requirement) => uploads.choosePhotos(requirement)),
      onFileSelect: (_event: DragEvent, requirement: FileRequirement, files: File[]) =>
        this.addDropped(requirement, files),
      onFileSelectDenied: (_event: DragEvent, requirement: FileRequirement) =>
        this.refuseDropped(requirement),
    }
  }

  addFileRequirement() {
    const { showModal } = createFileDialogs[this.page.taskType].actions
    const place = this.getPlace()
    if (place)
      this.page.services.$ngRedux.dispatch(showModal({ ...place, model: NEW_FILE_REQUIREMENT }))
  }

  addFormRequirement() {
    const { showModal } = createFormDialogs[this.page.taskType].actions
    const place = this.getPlace()
    if (place) this.page.services.$ngRedux.dispatch(showModal(place))
  }

  /** Where a new requirement belongs. An asset's task may have been made from one of the template. */
  private getPlace() {
    const { services, task, taskType } = this.page
    const projectId = getProject(services.$ngRedux.getState())?.$id
    if (!projectId) return null
    return taskType === TaskType.ASSET
      ? { projectId, taskId: getLinkId(task, 'task'), assetTaskId: task.$id }
      : { projectId, taskId: task.$id }
  }

  private tell(messageId: MessageKey, messageParams?: object) {
    const type = TOAST_TYPES.error
    this.page.services.$toast.showI18nMessage({ messageId, messageParams, type })
  }

  private tellStatusRefusal() {
    const refusal = getStatusRefusal(null, this.page.task)
    if (refusal) this.tell(refusal)
    return Boolean(refusal)
  }

  /** The rows offer everything until the rights are known: files that come earlier wait for them. */
  private async isAllowedToAdd(requirement: FileRequirement) {
    const { taskType, whenRightsKnown } = this.page
    const { hasPermission, roleData } = await whenRightsKnown()
    const isAllowed = checkCanAddFile(hasPermission, roleData, requirement.status, taskType)
    if (!isAllowed) this.refuseDropped(requirement)
    return isAllowed
  }

  private refuseDropped(requirement: FileRequirement) {
    if (this.page.taskType === TaskType.TEMPLATE) this.tellOfTemplate()
    else this.tell('requirements.files.upload.denied.message', { name: getAsString(requirement) })
  }

  private tellOfTemplate() {
    this.page.services.$toast.showI18nMessage({
      messageId: 'tasks.template.upload.error.message',
      type: TOAST_TYPES.warning,
    })
  }

  private addDropped(requirement: FileRequirement, files: File[]) {
    if (this.page.taskType === TaskType.TEMPLATE) this.tellOfTemplate()
    else this.uploads.sendChosen(requirement, files, () => this.isAllowedToAdd(requirement))
  }

  private showMenu(requirement: RequirementRecord) {
    const { services, taskType, task } = this.page
    const { parentStatusService: locks, $ngRedux } = services
    const entries = [
      ...(isFileRequirement(requirement) ? this.getFileEntries(requirement) : []),
      ...deleteRequirementEntry({ taskType, locks, task }, requirement, () =>
        this.deleteRequirement(requirement),
      ),
    ]
    if (!isFileRequirement(requirement) && !isFormRequirement(requirement)) return
    const target = getAsLink(task)
    $ngRedux.dispatch(
      showContextMenuByPermission({
        titleMessageId: 'requirements.context.title.label',
        titleMessageParams: { requirementName: getAsString(requirement) ?? '' },
        cancelMessageId: 'defaults.context.cancel.label',
        actions: withTarget(entries, target),
      }),
    )
  }

  private getFileEntries(requirement: FileRequirement): MenuEntry[] {
    const { services, taskType, getRights } = this.page
    const { $ngRedux, FilesDownloadService } = services
    const isTemplate = taskType === TaskType.TEMPLATE
    const rights = getRights()
    const mayAdd =
      !isTemplate &&
      areRightsKnown(rights) &&
      checkCanAddFile(rights.hasPermission, rights.roleData, requirement.status, taskType)
    const { uploads } = this
    return [
      ...menuEntry('tasks.details.context.show.info.label', () =>
        $ngRedux.dispatch(showInfo(requirement)),
      ),
      ...menuEntry(
        'requirements.files.buttons.camera.label',
        mayAdd && supportsCamera() && (() => uploads.openCamera(requirement)),
      ),
      ...menuEntry(
        'requirements.files.buttons.video.label',
        mayAdd && supportsVideo() && (() => uploads.openVideo(requirement)),
      ),
      ...menuEntry(
        'requirements.files.buttons.upload.label',
        mayAdd && (() => uploads.chooseFiles(requirement)),
      ),
      ...menuEntry(
        'requirements.files.buttons.upload.label.ios',
        mayAdd && isIosBuild() && (() => uploads.choosePhotos(requirement)),
      ),
      ...menuEntry(
        'requirements.context.download.files.label',
        !isTemplate &&
          (() =>
            FilesDownloadService.downloadRequirementFiles(
              requirement.id,
              requirement.name,
              taskType,
            )),
        getFilesPermission(taskType),
      ),
    ]
  }

  private async deleteRequirement(requirement: RequirementRecord) {
    const { services, taskType, task } = this.page
    if (!(await confirmRequirementDeletion(services, requirement))) return
    const { id, collection, name } = requirement
    const { deleteItem } = getReqList(taskType).actions
    services.$ngRedux.dispatch(deleteItem({ id, collection, label: name }, { parentId: task.$id }))
  }
}
