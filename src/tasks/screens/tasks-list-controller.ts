/*
 * Drives the list of tasks of a project, of its template or of an asset in the project; one task
 * type, fixed at construction, selects permissions, ids and names throughout. The member's rights
 * arrive as a stream, and each change replaces the list properties, while the handlers in them
 * stay the same. Menus are built from the controller itself, whose public methods serve as their
 * commands. Those methods read the project and the asset from the store when they run, and mostly
 * do nothing if the needed record is absent.
 */
import type angular from 'angular'
import {
  getAsset,
  getAssetProject,
  getOrganization,
  getProject,
  getProjectModel,
} from '~/app/model/selectors'
import type { TaskCtrlConfig } from '~/app/navigation/task-ctrl-config'
import { toStringStatic as nameOfAsset } from '~/assets/domain/asset'
import {
  assetProjectPermissions$,
  projectPermissions$,
} from '~/auth/permissions/component-permissions'
import type { RoleData } from '~/auth/permissions/role-data'
import { type MenuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { getAsLink, getAsString, getId, getLinkId } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import {
  createMilestoneRequestModal,
  updateMilestoneRequestModal,
} from '~/milestones/store/milestone-dialogs'
import { withoutDigest } from '~/platform/digested-handlers'
import type { Services } from '~/platform/services'
import { askAndDeleteProject, askAndRemoveAsset } from '~/projects/deletion'
import { isWorkLocked } from '~/projects/locks'
import type { PlanTarget } from '~/projects/screens/plans/plan-target'
import { updateProjectRequestModal } from '~/projects/store/update-project'
import type { TasksHost } from '~/tasks/components/task-list-page/tasks-view'
import { getTaskListActions } from '~/tasks/store/lists'
import {
  getFilesPermission,
  getListPermissions,
  getMilestonePermissions,
} from '~/tasks/task-permissions'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { confirmMilestoneDeletion, confirmTaskDeletion } from './task-deletion'
import {
  buildListOptions,
  buildMilestoneOptions,
  buildTaskOptions,
  type TaskListPage,
} from './task-list-menus'

/** In ms: so often the page is drawn anew for the member's rights. */
const RIGHTS_INTERVAL = 500

/**
 * The same names serve as keys of the requested permissions and of the resulting flags.
 */
type Rights = 'canAddTask' | 'canAddMilestone' | 'canDownloadFiles' | 'canEdit'

/** The permission that each part of the page needs; what has none is not for this kind of task. */
const getViewActions =
  (taskType: TaskType) =>
  (roleData: RoleData): Record<Rights, string | null> => {
    // Worked out from the role data and not once per page, so a lock that changes there leads to
    // other permissions.
    const isLocked = isWorkLocked(taskType, roleData)
    // For an asset, for example, canAddMilestone and canEdit are null, which leaves adding tasks
    // and downloading files. For the template it is downloading and editing that are null.
    return {
      canAddTask: getListPermissions(taskType, isLocked).createTask,
      canAddMilestone:
        taskType === TaskType.ASSET ? null : getMilestonePermissions(taskType, isLocked).create,
      canDownloadFiles: taskType === TaskType.TEMPLATE ? null : getFilesPermission(taskType),
      canEdit: taskType === TaskType.PROJECT ? 'project_data_edit' : null,
    }
  }

/**
 * Compared by id, because a row may hand over a copy of the placeholder.
 */
const isPlaceholder = (milestone: { id: string }) => milestone.id === PLACEHOLDER_MILESTONE.id
/**
 * The placeholder gets a fixed name; another milestone without a label gives an empty string, so
 * callers can count on a string.
 */
const nameOf = (milestone: MilestoneRecord) =>
  isPlaceholder(milestone) ? 'Misc' : (getAsString(milestone) ?? '')

/** What can be done on the page of a project's tasks, of its template, or of an asset's tasks in it. */
export class TasksListController implements TaskListPage {
  /**
   * The order must match the constructor parameters, as AngularJS injects them by position.
   */
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$popup',
    'ProjectImportExportService',
    'parentStatusService',
    'MilestoneDomain',
    'FilesDownloadService',
    'timerExportService',
    'taskCreateModals',
    'ctrlConfig',
  ]

  listProps: TasksHost
  readonly taskType: TaskType
  /** Reading the milestone may take a moment: another press meanwhile opens no second form. */
  readonly createTask = blockPromise(async (milestone: MilestoneRecord | null) => {
    // The placeholder has no record to read, so it leads to a form without a milestone, just as
    // null does. The reading stands outside the try: if it fails, the caller gets the rejection,
    // unlike a closed form.
    const found =
      milestone && !isPlaceholder(milestone) ? await this.MilestoneDomain.$get(milestone.id) : null
    try {
      // The await is needed: a promise returned without it would reject after the try was left,
      // and closing the form would surface as an error.
      return await this.taskCreateModals.openCreateTask(found, this.$scope, this.taskType)
    } catch {
      // Closed without a task.
    }
  })

  constructor(
    private readonly $scope: angular.IScope,
    readonly $ngRedux: Services['$ngRedux'],
    readonly $popup: Services['$popup'],
    private readonly plans: Services['ProjectImportExportService'],
    readonly locks: Services['parentStatusService'],
    private readonly MilestoneDomain: Services['MilestoneDomain'],
    private readonly files: Services['FilesDownloadService'],
    private readonly times: Services['timerExportService'],
    private readonly taskCreateModals: Services['taskCreateModals'],
    { taskType }: Pick<TaskCtrlConfig, 'taskType'>,
  ) {
    this.taskType = taskType
    // No rights are known yet, so each flag starts as false. The handlers can be used here
    // already, since field initialisers run before the constructor body.
    this.listProps = this.buildProps({})
    // An asset's tasks have their rights from the asset's place in the project, the other two
    // kinds from the project.
    const permissions$ =
      taskType === TaskType.ASSET ? assetProjectPermissions$ : projectPermissions$
    const rights$ = permissions$(getViewActions(taskType)).pipe(throttleEnds(RIGHTS_INTERVAL))
    // $applyAsync brings the change into a digest; the scope's subscription feeds it at a limited
    // rate.
    $scope.$subscribeOnScope(rights$, ({ permissions }) =>
      $scope.$applyAsync(() => {
        this.listProps = this.buildProps(permissions)
      }),
    )
  }

  /**
   * Comparing with true turns a missing right into a plain false, so the view gets booleans even
   * from an empty object.
   */
  private buildProps(rights: Partial<Record<Rights, boolean>>): TasksHost {
    return {
      ...this.handlers,
      canAddTask: rights.canAddTask === true,
      canAddMilestone: rights.canAddMilestone === true,
      canDownloadFiles: rights.canDownloadFiles === true,
      canEdit: rights.canEdit === true,
    }
  }

  /**
   * Made once for the controller, so a rebuild of the list properties passes on the same
   * functions. The arrows look up this only when called, which lets the view take them apart from
   * the object.
   */
  private readonly handlers = withoutDigest({
    onClickOptions: () => this.showMenu(),
    // The view passes its event first, which is not needed; without a record no menu is opened.
    onTaskContextMenu: (_event: unknown, task?: TaskRecord) => task && this.showTaskMenu(task),
    onClickOptionsButton: (_event: unknown, milestone?: MilestoneRecord) =>
      milestone && this.showMilestoneMenu(milestone),
    onAddTask: () => this.createTask(null),
    onAddMilestone: () => this.createMilestone(),
    // Without a milestone it does the same as adding a task from the top of the page.
    onMilestoneAddTask: (_event: unknown, milestone?: MilestoneRecord) =>
      this.createTask(milestone ?? null),
    onMilestoneDownloadAllFiles: (_event: unknown, milestone?: MilestoneRecord) =>
      milestone && this.downloadMilestoneFiles(milestone),
  })

  private get state() {
    return this.$ngRedux.getState()
  }

  private get isAsset() {
    return this.taskType === TaskType.ASSET
  }

  /** The record whose files the page can download: the project, or the asset in it. */
  private get owner() {
    const project = getProject(this.state)
    if (!project || this.taskType === TaskType.PROJECT) return project
    // Both must be loaded: the asset gives the download its name, its record in the project gives
    // the id.
    return getAsset(this.state) && getAssetProject(this.state)
  }

  /**
   * The store is read inside the callback, so the export concerns the asset that is open when the
   * callback runs.
   */
  get timeExport() {
    return this.times.buildContextAction([], () =>
      this.isAsset
        ? this.times.exportAssetProject(getId(getAssetProject(this.state)) ?? '')
        : this.times.exportProject(),
    )
  }

  private showMenu() {
    // Until the records are loaded the menu still opens, but with no entries, as the commands
    // would have no id to work on. For an asset, the project alone is not enough.
    const isKnown = getProject(this.state) && (!this.isAsset || getAssetProject(this.state))
    this.open(isKnown ? buildListOptions(this) : [], {
      titleMessageId: 'tasks.context.title.label',
    })
  }

  private showMilestoneMenu(milestone: MilestoneRecord) {
    // Here no menu appears at all without a project, unlike the menu of the page.
    if (!getProject(this.state)) return
    this.open(buildMilestoneOptions(this, milestone), {
      titleMessageId: 'default.options.context.title.label',
      titleMessageParams: { name: nameOf(milestone) },
    })
  }

  private showTaskMenu(task: TaskRecord) {
    const title = {
      titleMessageId: 'default.options.context.title.label',
      titleMessageParams: { name: getAsString(task) },
    }
    // Passing the task makes it the target, so the permissions of these entries are asked for the
    // task and not for the project.
    this.open(buildTaskOptions(this, task), title, task)
  }

  /** Its commands need rights in the project, unless they are for another record. */
  private open(entries: MenuEntry[], title: object, target: object | null = null) {
    // Menus of the page and of a milestone pass no target and fall back to the project.
    const asked = getAsLink(target ?? getProject(this.state))
    this.$ngRedux.dispatch(showRecordMenu(title, asked, entries))
  }

  /**
   * The project id is required, while the organization id is passed on even if there is none.
   */
  createMilestone() {
    const projectId = getId(getProject(this.state))
    if (!projectId) return
    const orgId = getId(getOrganization(this.state))
    const { taskType } = this
    this.$ngRedux.dispatch(
      createMilestoneRequestModal.actions.showModal({ taskType, projectId, orgId }),
    )
  }

  editMilestone(model: MilestoneRecord) {
    this.$ngRedux.dispatch(updateMilestoneRequestModal.actions.showModal({ model }))
  }

  importPlan() {
    return this.openPlan((plan) => this.plans.openImport(plan))
  }

  exportPlan() {
    return this.openPlan((plan, name) => this.plans.openExport(plan, name))
  }

  /**
   * Finds the plan's target and a name for it once for both directions; the import has no use for
   * the name. Nothing opens while the id is unknown.
   */
  private openPlan(open: (plan: PlanTarget, name: string) => unknown) {
    const { isAsset, taskType } = this
    const project = getProject(this.state)
    const asset = getAsset(this.state)
    // For an asset this is the id of its record in the project, although the target carries it
    // under the key project.
    const id = getId(isAsset ? getAssetProject(this.state) : project)
    if (!id) return
    if (!isAsset) {
      // So the template of project p1 becomes { project: 'p1', assetLevel: false, type: 'asset' },
      // and its own task list differs only in the type 'project'.
      const type = taskType === TaskType.TEMPLATE ? 'asset' : 'project'
      // An empty name is replaced as well, not just a missing one.
      return open({ project: id, assetLevel: false, type }, project?.name || 'export')
    }
    // A project "Mast" with an asset "North" gives "Mast-North"; if either is missing, the general
    // name is used.
    const name = project && asset ? `${project.name}-${nameOfAsset(asset)}` : 'export'
    return open({ project: id, assetLevel: true }, name)
  }

  downloadFiles() {
    const { owner } = this
    const project = getProject(this.state)
    // With an owner on an asset's page the asset is loaded too, so its name can be built below.
    if (!owner || !project) return
    // The separator has spaces here, so the same pair becomes "Mast - North", unlike the name of
    // an exported plan.
    const name = this.isAsset
      ? `${project.name} - ${nameOfAsset(getAsset(this.state))}`
      : project.name
    this.files.downloadProjectFiles(getId(owner) ?? '', name, this.taskType)
  }

  downloadMilestoneFiles(milestone: MilestoneRecord) {
    const id = getId(this.owner)
    // The view already gets no download right for the template; this check also covers a call that
    // comes from elsewhere.
    if (!id || this.taskType === TaskType.TEMPLATE) return
    // A null id stands for the tasks of the placeholder row, and the download is then named
    // "Misc".
    const milestoneId = isPlaceholder(milestone) ? null : milestone.id
    this.files.downloadMilestoneFiles(id, milestoneId, nameOf(milestone), this.taskType)
  }

  downloadTaskFiles(task: TaskRecord) {
    this.files.downloadTaskFiles(task.id, getAsString(task) ?? '', this.taskType)
  }

  editProject() {
    const model = getProjectModel(this.state)
    if (model) this.$ngRedux.dispatch(updateProjectRequestModal.actions.showModal({ model }))
  }

  async deleteMilestone(milestone: MilestoneRecord) {
    // Nothing is dispatched if the member declines. The parent is taken from the milestone's own
    // link, so a milestone linked to p1 gives the parentId p1 whatever project is open.
    if (await confirmMilestoneDeletion(this, milestone))
      this.deleteItem(milestone, getLinkId(milestone, 'project'))
  }

  async deleteTask(task: TaskRecord) {
    // The parent has to match the list shown: an asset's task hangs on the asset's record in the
    // project, other tasks on the project.
    if (await confirmTaskDeletion(this, task))
      this.deleteItem(task, getLinkId(task, this.isAsset ? 'assetProject' : 'project'))
  }

  /**
   * Only hands the deletion to the store, under the actions of this kind of task. The outcome is
   * not awaited here, so a caller cannot take its return as proof that the record is gone.
   */
  private deleteItem(item: MilestoneRecord | TaskRecord, parentId: string | null) {
    const { id, collection } = item
    const { deleteItem } = getTaskListActions(this.taskType)
    this.$ngRedux.dispatch(deleteItem({ id, collection, label: item.name }, { parentId }))
  }

  deleteProject() {
    const project = getProject(this.state)
    // The question and the deletion are left to the helper, which needs this controller for its
    // services.
    return project && askAndDeleteProject(this, { id: project.$id, name: project.name })
  }

  removeAsset() {
    const id = getId(getAssetProject(this.state))
    const asset = getAsset(this.state)
    const name = asset ? nameOfAsset(asset) : 'this asset'
    // Needs only the id: if the asset itself is not loaded, the question speaks of "this asset".
    // Whether it is open is read from the locks at the moment of the call.
    return id && askAndRemoveAsset(this, { id, name, isOpen: !this.locks.isAssetProjectLocked() })
  }
}
