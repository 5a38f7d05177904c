import type angular from 'angular'
import { getLink } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import { getDomainLink } from '~/domain/redux-utils'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { ScheduleChange, ScheduleOverride } from '~/tasks/domain/schedule-changes'
import { isOver } from '~/tasks/task-status'
import { chooseAssignee } from './choose-assignee'
import { isOfAsset, type ScheduleModalMode, type SchedulePermissions } from './schedule-dialog'

type AssetTask = InstanceType<Services['AssetTaskDomain']>
type Task = InstanceType<Services['TaskDomain']> | AssetTask

const CHOICE_FAILED =
  'TaskScheduleDialogController.selectPersonnel: error occurred while selecting a new assignment'
const UNCHANGED = 'tasks.schedule.change.error.same.message'

/** The task keeps its own date, whatever happens to the one that is edited. */
const copyDate = (date?: Date | null) => (date ? new Date(date) : null)

/** Shows and changes when a task is due and who does it; with the right, also when it was handed in. */
export class TaskScheduleDialogController {
  static readonly $inject = [
    '$scope',
    '$exceptionHandler',
    '$modal',
    '$permissions',
    'selectorsService',
    'AssetDomain',
    'appNavigatorService',
    'fetchUtils',
    'task',
    'permissions',
    'mode',
  ]

  assignment: ScheduleChange | ScheduleOverride
  /** A class of the body; empty while it can be edited. */
  readOnly = ''
  manageActive = false
  scheduledBy: object | null = null
  project: object | null = null
  asset: object | null = null
  readonly save = blockPromise(() => this.saving(this.send()))
  readonly selectPersonnel = blockPromise(() => this.choose())
  readonly cancel = blockPromise(() => this.$modal.cancel())
  readonly goToTask = blockPromise(() => this.open())
  /** What the task had when the dialog opened. */
  private readonly duration
  private readonly former
  private readonly saving

  constructor(
    private readonly $scope: angular.IScope,
    private readonly report: Services['$exceptionHandler'],
    private readonly $modal: ModalHandle,
    private readonly $permissions: Services['$permissions'],
    private readonly selectorsService: Services['selectorsService'],
    private readonly AssetDomain: Services['AssetDomain'],
    private readonly navigator: Services['appNavigatorService'],
    private readonly fetchUtils: Services['fetchUtils'],
    readonly task: Task,
    private readonly permissions: SchedulePermissions,
    readonly mode: ScheduleModalMode,
  ) {
    Object.assign($scope, { taskScheduler: this })
    const assignee = getLink(task, 'assignedTo')
    this.former = assignee?.id ? assignee : null
    this.duration = task.duration
    this.saving = revertOnLeave($scope, task)
    this.assignment = this.toSchedule()
    this.readOnly = this.isLocked() ? 'read-only-scroll-panel' : ''
    this.load('scheduledBy', getDomainLink(task, 'scheduledBy'))
    if (mode !== 'foreign') return
    this.load('project', getDomainLink(task, 'project'))
    if (isOfAsset(task)) this.load('asset', this.findAsset(task as AssetTask))
  }

  /** The one that was picked, else the task's own; nobody while that person is still being read. */
  get assignee(): object | null {
    const { assignment, task } = this
    if ('assignedTo' in assignment && assignment.assignedTo !== this.former)
      return assignment.assignedTo ?? null
    return task.assignedTo ?? null
  }

  showManageButton = () => Boolean(this.permissions.canOverrideSchedule && this.task.submittedOn)

  showDetailsButton = () => this.mode === 'foreign'

  showProject = () => this.mode === 'foreign'

  showAsset = () => this.mode === 'foreign' && isOfAsset(this.task)

  hideAssignment = () => this.manageActive && this.mode !== 'foreign'

  toggleManage = () => {
    this.manageActive = !this.manageActive
    if (this.manageActive) {
      const { task } = this
      this.assignment = { ...this.getDates(), submittedOn: copyDate(task.submittedOn) }
      this.readOnly = this.permissions.canEditSchedule ? '' : 'read-only'
    } else {
      this.assignment = this.toSchedule()
      this.readOnly = this.isLocked() ? 'read-only-scroll-panel' : ''
    }
  }

  onPersonSelect = (assignedTo: object | null) => {
    if (!this.manageActive) this.assignment = { ...this.assignment, assignedTo }
  }

  private isLocked = () => !this.permissions.canEditSchedule || isOver(this.task.status)

  private getDates = () => ({
    scheduled: copyDate(this.task.scheduled),
    useTime: Boolean(this.task.useTime),
  })

  private toSchedule = (): ScheduleChange => ({ ...this.getDates(), assignedTo: this.former })

  private async load(
    name: 'scheduledBy' | 'project' | 'asset',
    finding: PromiseLike<object | null>,
  ) {
    try {
      const found = await finding
      this.$scope.$applyAsync(() => {
        this[name] = found
      })
    } catch (error) {
      // The line stays empty; the schedule can be changed without it.
      console.warn(`TaskScheduleDialogController: ${name} of the task could not be read`, error)
    }
  }

  private findAsset = async (task: AssetTask) =>
    task.assetProject?.asset ?? (await this.AssetDomain.$get(task.ast))

  private async choose() {
    // An override carries no assignee.
    if (this.readOnly || this.manageActive) return
    const { task, $permissions } = this
    const finding = isOfAsset(task)
      ? $permissions.getTargetForAssetTask(task)
      : $permissions.getTargetForTask(task)
    try {
      const current = this.assignee
      const chosen = await chooseAssignee(this.selectorsService, finding, current)
      if (chosen !== undefined) this.$scope.$applyAsync(() => this.onPersonSelect(chosen))
    } catch (error) {
      this.report(error, CHOICE_FAILED)
    }
  }

  private async send() {
    const { task, assignment, $modal } = this
    try {
      if ('submittedOn' in assignment) await task.overrideSchedule(assignment)
      else await task.updateSchedule(this.withDuration(assignment))
    } catch (error) {
      console.warn('failed to save')
      console.error(error)
      if ((error as { code?: string } | null)?.code !== UNCHANGED)
        this.fetchUtils.notificationErrorHandler(error)
      $modal.cancel(error)
      throw error
    }
    $modal.hide(task)
  }

  private withDuration(assignment: ScheduleChange): ScheduleChange {
    const { duration } = this.task
    return duration === this.duration ? assignment : { ...assignment, duration }
  }

  private async open() {
    await this.navigator.goToInstance(this.task)
    this.$modal.cancel(null)
  }
}
