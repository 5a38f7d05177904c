import angular from 'angular'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { getShownDate } from '~/core-utilities/dates/days'
import { GONE } from '~/core-utilities/failures'
import { getLink } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
import { bringUpToDate } from '~/domain/entities/records/settle-edits'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import { getDomainLink } from '~/domain/redux-utils'
import type { MessageKey } from '~/i18n/en'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import type { ScheduleChange, ScheduleOverride } from '~/tasks/domain/schedule-changes'
import { toStoredDate } from '~/tasks/task-dates'
import { getWord, isOver, type TaskStatus } from '~/tasks/task-status'
import { chooseAssignee } from './choose-assignee'
import { isOfAsset, type ScheduleModalMode, type SchedulePermissions } from './schedule-dialog'
import { mergePlans, type Plan, settlePlan } from './schedule-plan'

type AssetTask = InstanceType<Services['AssetTaskDomain']>
type Task = InstanceType<Services['TaskDomain']> | AssetTask

const CHOICE_FAILED =
  'TaskScheduleDialogController.selectPersonnel: error occurred while selecting a new assignment'
const UNCHANGED = ['tasks.schedule.change.error.same.message', 'tasks.schedule.same.message']

/** The task keeps its own date, whatever happens to the one that is edited. */
const copyDate = (date?: Date | null) => (date ? new Date(date) : null)

const toFields = ({ due, duration, ...others }: Plan): ScheduleChange | ScheduleOverride => ({
  ...due,
  scheduled: copyDate(due.scheduled),
  ...others,
  ...('submittedOn' in others && { submittedOn: copyDate(others.submittedOn) }),
})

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
    'settleConflicts',
    'task',
    'permissions',
    'mode',
  ]

  /** Of the task, also once that has gone. */
  name = ''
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
  /** The dialog goes with its page. */
  readonly goToTask = blockPromise(() => this.navigator.goToInstance(this.task))
  /** As the task was planned when the member began to change it. */
  private base: Plan
  /** What went out without a reply. */
  private readonly sent: Plan[] = []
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
    private readonly settleConflicts: Services['settleConflicts'],
    readonly task: Task,
    private readonly permissions: SchedulePermissions,
    readonly mode: ScheduleModalMode,
  ) {
    Object.assign($scope, { taskScheduler: this })
    this.saving = revertOnLeave($scope, task)
    this.base = this.readTask()
    this.assignment = toFields(this.base)
    $scope.$watch(
      () => (task.$isGone() ? this.name : task.toString()),
      (name) => {
        this.name = name
      },
    )
    // What others change while a date is being picked is out of sight.
    $scope.$watch(
      () => $modal.isOnTop() && this.readTask(),
      (isSeen) => isSeen && this.follow(),
      true,
    )
    $scope.$on(
      VIEW_EVENTS.SCOPE_DESTROY,
      addWorkPlace(() => Boolean(this.assignment.comment) || this.listChanges().length > 0),
    )
    this.readOnly = this.isLocked() ? 'read-only-scroll-panel' : ''
    this.load('scheduledBy', getDomainLink(task, 'scheduledBy'))
    if (mode !== 'foreign') return
    this.load('project', getDomainLink(task, 'project'))
    if (isOfAsset(task)) this.load('asset', this.findAsset(task as AssetTask))
  }

  /** The one that was picked, else the task's own; nobody while that person is still being read. */
  get assignee(): object | null {
    const { assignment, task, base } = this
    if ('assignedTo' in assignment && assignment.assignedTo !== base.assignedTo)
      return assignment.assignedTo ?? null
    return task.assignedTo ?? null
  }

  /** The message key of why the body is only read. */
  get obstacle(): MessageKey {
    return this.permissions.canEditSchedule
      ? 'tasks.schedule.disallowed.message'
      : 'failure.permission.message'
  }

  get statusWord() {
    return getWord(this.task.status as TaskStatus)
  }

  showManageButton = () => Boolean(this.permissions.canOverrideSchedule && this.task.submittedOn)

  showDetailsButton = () => this.mode === 'foreign'

  showProject = () => this.mode === 'foreign'

  showAsset = () => this.mode === 'foreign' && isOfAsset(this.task)

  hideAssignment = () => this.manageActive && this.mode !== 'foreign'

  toggleManage = () => {
    this.manageActive = !this.manageActive
    this.base = this.readTask()
    this.assignment = toFields(this.base)
    if (this.manageActive) this.readOnly = this.permissions.canEditSchedule ? '' : 'read-only'
    else this.readOnly = this.isLocked() ? 'read-only-scroll-panel' : ''
  }

  onPersonSelect = (assignedTo: object | null) => {
    if (!this.manageActive) this.assignment = { ...this.assignment, assignedTo }
  }

  private isLocked = () => !this.permissions.canEditSchedule || isOver(this.task.status)

  private readTask(): Plan {
    const { task, manageActive } = this
    const assignee = getLink(task, 'assignedTo')
    return {
      due: {
        scheduled: copyDate(getShownDate(task.scheduled, task.useTime)),
        useTime: Boolean(task.useTime),
      },
      duration: task.$getOriginalValue('duration') as Plan['duration'],
      ...(manageActive
        ? { submittedOn: copyDate(task.submittedOn) }
        : { assignedTo: assignee?.id ? assignee : null }),
    }
  }

  private merge(theirs = this.readTask()) {
    const { scheduled, useTime, comment, ...others } = this.assignment
    const mine: Plan = { due: { scheduled, useTime }, duration: this.task.duration, ...others }
    const edit = { base: this.base, mine, theirs, sent: this.sent }
    return { edit, ...mergePlans(edit) }
  }

  private listChanges = () => Object.keys(this.merge().changes) as (keyof Plan)[]

  /** What the member has not touched is as the task has it now. */
  private follow() {
    // What is left of a deleted task would take the place of what the member may still want to read.
    if (this.task.$isGone()) return
    const { edit, changes, base } = this.merge()
    this.base = base
    this.enter({ ...edit.theirs, ...changes })
  }

  private enter(plan: Plan) {
    const { comment } = this.assignment
    this.assignment = { ...toFields(plan), ...(comment && { comment }) }
  }

  private async settle(): Promise<void> {
    const { edit } = this.merge()
    const { theirs } = edit
    const changes = await settlePlan(edit, this.settleConflicts)
    this.base = theirs
    this.enter({ ...theirs, ...changes })
    // Entered once more, it changes what the others have made of it.
    this.task.$revert('duration')
    if ('duration' in changes) this.task.duration = changes.duration ?? null
    // Others may have gone on while the member was asked.
    if (!angular.equals(this.readTask(), theirs)) await this.settle()
  }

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
    const { assignedTo: seen } = this.base
    try {
      const current = this.assignee
      const chosen = await chooseAssignee(this.selectorsService, finding, current)
      if (chosen === undefined) return
      this.$scope.$applyAsync(() => {
        // Whom a colleague chose meanwhile was out of sight.
        this.base.assignedTo = seen
        this.onPersonSelect(chosen)
      })
    } catch (error) {
      this.report(error, CHOICE_FAILED)
    }
  }

  /** After a failure the dialog stays, with what was entered. */
  private async send() {
    const { task, $modal } = this
    await unlessCancelled(bringUpToDate(task))
    if (task.$isGone()) {
      this.fetchUtils.notificationErrorHandler(GONE)
      throw GONE
    }
    await this.settle()
    const { assignment } = this
    const isChanged = this.listChanges().length > 0
    this.noteSent()
    try {
      if (!isChanged && assignment.comment) throw { code: UNCHANGED[0] }
      if ('submittedOn' in assignment) await task.overrideSchedule(assignment)
      else await task.updateSchedule(this.withDuration(assignment))
    } catch (error) {
      const isUnchanged = UNCHANGED.includes(String(Object(error).code))
      if (isUnchanged && !assignment.comment) $modal.cancel(error)
      else this.fetchUtils.notificationErrorHandler(error)
      throw error
    }
    $modal.hide(task)
  }

  /** As the task will have it. */
  private noteSent() {
    const { mine } = this.merge().edit
    const { scheduled, useTime } = mine.due
    this.sent.push({ ...mine, due: { scheduled: toStoredDate(scheduled, useTime), useTime } })
  }

  private withDuration(assignment: ScheduleChange): ScheduleChange {
    const { duration } = this.merge().changes
    return duration === undefined ? assignment : { ...assignment, duration }
  }
}
