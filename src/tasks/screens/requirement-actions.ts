/*
 * Connects the view of a task's requirements with the uploads, the dialogs and the store. The view
 * calls the handlers, which pass files to RequirementUploads, open a dialog for a new requirement
 * or show the menu of an existing one. Rights are used in two ways: the menu takes them as they
 * are when it opens, while uploads wait until they are known. The task and its type come from the
 * page and decide the dialog, the list and the permissions that apply.
 */
import type angular from 'angular'
import type { DragEvent } from 'react'
import { getProject } from '~/app/model/selectors'
import { areRightsKnown, type PermissionState } from '~/auth/permissions/permission-state'
import { type MenuEntry, menuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { getAsLink, getAsString, getLinkId } from '~/core-utilities/links'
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
import { FILE_WAYS, type FileWay } from '~/requirements/uploads/file-ways'
import { RequirementUploads } from '~/requirements/uploads/requirement-uploads'
import { getFilesPermission } from '~/tasks/task-permissions'
import { TaskType } from '~/tasks/task-type'

/**
 * This list is also the type of Page.services below, so a service used by this class has to be
 * named here first.
 */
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
  /**
   * May still be the initial state, in which nothing is known.
   */
  getRights(): PermissionState
  whenRightsKnown(): Promise<PermissionState>
}

/**
 * A new file requirement starts with room for 0 to 1 files, and the count is not enforced.
 */
const NEW_FILE_REQUIREMENT = { minimumFileCount: 0, maximumFileCount: 1, countIsEnforced: false }

/** What can be done with all that a task asks for, on the page of the task. */
export class RequirementActions {
  private readonly uploads: RequirementUploads

  constructor(private readonly page: Page) {
    const { services, scope, taskType } = page
    this.uploads = new RequirementUploads(services, scope, {
      taskType,
      whenRightsKnown: page.whenRightsKnown,
      // Runs only when an upload asks, by which time this.uploads is set. The task is read at that
      // moment, so one that was finished after the page opened counts as closed, and then
      // isAllowed is not asked.
      mayAdd: async (requirement) =>
        !this.uploads.isClosed(null, page.task) && this.uploads.isAllowed(requirement),
    })
  }

  /** For the view; they change nothing that the page's template shows. */
  get handlers() {
    // Each read builds new functions, so two reads do not give equal handlers.
    const { uploads } = this
    const { camera, video, upload, photos } = uploads.ways
    // A way that is missing stays undefined instead of becoming a function that does nothing, so
    // the view can tell that there is none.
    const on = (act: ((requirement: RequirementRecord) => unknown) | undefined) =>
      act && ((_event: unknown, requirement: RequirementRecord) => void act(requirement))
    return {
      onAddFileRequirement: () => this.addFileRequirement(),
      onAddFormRequirement: () => this.addFormRequirement(),
      onItemContextMenu: (_event: unknown, requirement: RequirementRecord) =>
        this.showMenu(requirement),
      onCameraButtonClick: on(camera),
      onVideoButtonClick: on(video),
      onUploadButtonClick: on(upload),
      onUpIOSButtonClick: on(photos),
      // The check goes along with the files instead of being made first: they are held until the
      // rights are known, then sent or refused with a message.
      onFileSelect: (_event: DragEvent, requirement: FileRequirement, files: File[]) =>
        void uploads.sendChosen(requirement, files, (one) => uploads.isAllowed(one)),
      onFileSelectDenied: (_event: DragEvent, requirement: FileRequirement) =>
        uploads.refuse(requirement),
    }
  }

  addFileRequirement() {
    // Each type of task has its own dialog, while the place and the model are passed to it in the
    // same manner.
    const { showModal } = createFileDialogs[this.page.taskType].actions
    const place = this.getPlace()
    if (place)
      this.page.services.$ngRedux.dispatch(showModal({ ...place, model: NEW_FILE_REQUIREMENT }))
  }

  addFormRequirement() {
    const { showModal } = createFormDialogs[this.page.taskType].actions
    // Without a project in the store there is no place, and no dialog opens.
    const place = this.getPlace()
    if (place) this.page.services.$ngRedux.dispatch(showModal(place))
  }

  /** Where a new requirement belongs. An asset's task may have been made from one of the template. */
  private getPlace() {
    const { services, task, taskType } = this.page
    const projectId = getProject(services.$ngRedux.getState())?.$id
    if (!projectId) return null
    // For an asset's task "a" made from the template's task "t", this gives taskId "t" and
    // assetTaskId "a". For the other types, taskId is the task's own id.
    return taskType === TaskType.ASSET
      ? { projectId, taskId: getLinkId(task, 'task'), assetTaskId: task.$id }
      : { projectId, taskId: task.$id }
  }

  /**
   * The entries for files come first and deletion last. A form gets just what
   * deleteRequirementEntry returns.
   */
  private showMenu(requirement: RequirementRecord) {
    const { services, taskType, task } = this.page
    const { parentStatusService: locks, $ngRedux } = services
    const entries = [
      ...(isFileRequirement(requirement) ? this.getFileEntries(requirement) : []),
      ...deleteRequirementEntry({ taskType, locks, task }, requirement, () =>
        this.deleteRequirement(requirement),
      ),
    ]
    // What is neither a file nor a form gets no menu. Building the entries has run none of their
    // actions, so nothing needs undoing.
    if (!isFileRequirement(requirement) && !isFormRequirement(requirement)) return
    const target = getAsLink(task)
    $ngRedux.dispatch(
      showRecordMenu(
        {
          titleMessageId: 'requirements.context.title.label',
          titleMessageParams: { requirementName: getAsString(requirement) ?? '' },
        },
        target,
        entries,
      ),
    )
  }

  private getFileEntries(requirement: FileRequirement): MenuEntry[] {
    const { services, taskType, getRights } = this.page
    const { $ngRedux, FilesDownloadService } = services
    const rights = getRights()
    // Rights that are not known yet count as a refusal, so a menu opened early lacks the ways to
    // add a file and gains them when it is opened again later.
    const mayAdd =
      areRightsKnown(rights) &&
      checkCanAddFile(rights.hasPermission, rights.roleData, requirement.status, taskType)
    // With an empty object no entries are made; with the ways camera and upload, two entries stand
    // between the information and the download.
    const ways = Object.entries(mayAdd ? this.uploads.ways : {})
    return [
      ...menuEntry('tasks.details.context.show.info.label', () =>
        $ngRedux.dispatch(showInfo(requirement)),
      ),
      ...ways.flatMap(([way, open]) =>
        menuEntry(FILE_WAYS[way as FileWay].label, () => open(requirement)),
      ),
      ...menuEntry(
        'requirements.context.download.files.label',
        taskType !== TaskType.TEMPLATE &&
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
    // A refusal ends here, before anything is dispatched.
    if (!(await confirmRequirementDeletion(services, requirement))) return
    const { id, collection, name } = requirement
    const { deleteItem } = getReqList(taskType).actions
    // The id of the task goes along as parentId, and the list is the one for this type of task.
    services.$ngRedux.dispatch(deleteItem({ id, collection, label: name }, { parentId: task.$id }))
  }
}
