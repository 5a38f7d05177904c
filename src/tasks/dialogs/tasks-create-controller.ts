/*
 * Prepares an unsaved task for a dialog, keeps it valid while colleagues delete records it refers
 * to, and creates it on save. The constructor builds the model from the store and the dialog's
 * configuration, then sets up watches that share the model with the form. A milestone or assignee
 * that disappears is taken off the model and the member is told. Saving validates first, and the
 * dialog closes only after the task was created.
 */
import type angular from 'angular'
import { getAsset, getProject } from '~/app/model/selectors'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { ENVIRONMENT, ENVIRONMENTS } from '~/core-utilities/constants'
import { GONE, isFault } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import { sortByProperty } from '~/core-utilities/lists'
import { blockPromise } from '~/core-utilities/misc'
import { tellRefused } from '~/core-utilities/tell-save-failure'
import { asLink, type InstanceNamed } from '~/domain/entities'
import { childrenOf } from '~/domain/realtime'
import { followWithItems } from '~/domain/realtime/follow-loaded'
import { filterMilestoneListByTaskType } from '~/milestones/domain/milestone'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { tellCreateChildError } from '~/projects/create-child-error'
import { ASSET_PROJECT_COLLECTION } from '~/projects/names'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { buildLogger } from '~/tasks/logger'
import { SPREAD_OPTIONS, type SpreadOptions } from '~/tasks/spread-options'
import { TaskType } from '~/tasks/task-type'
import { chooseAssignee } from './choose-assignee'
import type { CreateTaskConfig } from './create-task-modals'

type Task = InstanceNamed<'TaskDomain'> | InstanceNamed<'AssetTaskDomain'>
type Milestone = InstanceNamed<'MilestoneDomain'>

const CHOICE_FAILED =
  'TasksCreateController.selectPersonnel: error occurred while selecting a new assignment'

const logger = buildLogger('controllers')

/** A new task of a project, of its template or of an asset, with all that is known of it already. */
export class TasksCreateController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$translate',
    '$ngRedux',
    '$permissions',
    'selectorsService',
    'TaskDomain',
    'AssetTaskDomain',
    'milestone',
    'ctrlConfig',
    'project',
  ]

  readonly model: Task
  readonly options: SpreadOptions
  readonly isTemplate: boolean
  readonly editMilestone = true
  readonly canExcludeComplete = ENVIRONMENT === ENVIRONMENTS.DEVELOP
  /** By name; absent until they have been read. */
  milestones?: Milestone[]
  /** With the name: of a deleted team nothing else is left. */
  private assignee: { record: NonNullable<Task['assignedTo']>; name: string } | null = null
  readonly save = blockPromise(() => this.send())
  readonly selectPersonnel = blockPromise(() => this.choose())

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    readonly $toast: Services['$toast'],
    readonly $translate: Services['$translate'],
    private readonly store: Services['$ngRedux'],
    private readonly $permissions: Services['$permissions'],
    private readonly selectorsService: Services['selectorsService'],
    private readonly TaskDomain: Services['TaskDomain'],
    private readonly AssetTaskDomain: Services['AssetTaskDomain'],
    milestone: object | null,
    private readonly ctrlConfig: CreateTaskConfig,
    /** Of an asset's task the asset within the project. */
    private readonly project: object | null,
  ) {
    const { taskType } = ctrlConfig
    Object.assign($scope, { addTask: this })
    // A copy, so that answers given in this dialog do not change the shared defaults for the next
    // one.
    this.options = { ...SPREAD_OPTIONS[taskType] }
    this.isTemplate = taskType === TaskType.TEMPLATE
    this.model = this.build()
    // The placeholder is not linked; with it, or with no milestone, the task starts without one.
    if (milestone && getId(milestone) !== PLACEHOLDER_MILESTONE.id)
      this.model.$setLink('milestone', asLink(milestone))
    this.followMilestones()
    $scope.$on(
      VIEW_EVENTS.SCOPE_DESTROY,
      addWorkPlace(() => Boolean(this.model.assignedTo)),
    )
    $scope.$watch(
      () => this.model.assignedTo,
      (record) => {
        // Clearing the assignee leaves the last one remembered here, because its name is still
        // needed for the message after the record has gone.
        if (record) this.assignee = { record, name: String(record) }
      },
    )
    $scope.$watch(
      () => this.hasLostAssignee(),
      (hasLost) => hasLost && this.leaveAssignee(),
    )
    // This fires when the flag changes, not when a person is picked later; sending therefore
    // clears the assignee of a private task once more.
    $scope.$watch(
      () => this.model.isPrivate,
      (isPrivate) => {
        if (isPrivate) this.model.assignedTo = null
      },
    )
  }

  cancel = () => this.$modal.cancel()

  onPersonSelect = (person: object | null) => {
    this.model.assignedTo = person as Task['assignedTo']
  }

  private build(): Task {
    const state = this.store.getState()
    const project = getProject(state)
    if (this.ctrlConfig.taskType !== TaskType.ASSET)
      return this.TaskDomain.$factory.create({ project, assetSpecific: this.isTemplate }) as Task
    // The project comes from the store, while the record handed to the dialog becomes the link
    // between asset and project.
    return this.AssetTaskDomain.$factory.create({
      project,
      assetProject: this.project,
      ast: getId(getAsset(state)),
    }) as Task
  }

  private followMilestones() {
    const project = getProject(this.store.getState())
    // Without a project in the store the list stays absent.
    if (!project) return
    const filterByKind = filterMilestoneListByTaskType(this.ctrlConfig.taskType)
    const milestones$ = followWithItems(project.$getMilestonesList())
    this.$scope.$subscribeOnScope(milestones$, (milestones) =>
      this.$scope.$applyAsync(() => {
        // Holds the milestones of all kinds. One that merely fails the filter below is thus not
        // mistaken for a deleted one.
        const byId = Object.fromEntries(childrenOf(milestones).map((it) => [it.$id, it]))
        // Has to run before the list is replaced, since it looks up the chosen milestone in the
        // previous list.
        this.leaveMilestone(byId)
        this.milestones = Object.values(filterByKind(byId)).sort(sortByProperty('name', true, true))
      }),
    )
  }

  /** Somebody may delete the milestone that was chosen. */
  private leaveMilestone(milestones: Record<string, Milestone>) {
    const { id } = this.model.$getLink('milestone')
    // A milestone counts as deleted only if an earlier list showed it and the new one lacks it. On
    // the first delivery there is no earlier list, so a milestone set at the start stays.
    const former = this.milestones?.find(({ $id }) => $id === id)
    if (!former || milestones[former.$id]) return
    this.model.milestone = null
    this.$toast.showI18nMessage({ messageId: 'milestones.gone.message', type: 'error' })
  }

  /** On a slow line a record is not there yet, which is something else. */
  private hasLostAssignee() {
    const { record } = this.assignee ?? {}
    // The ids must match, so the loss of somebody who was remembered but has since been replaced
    // has no effect. With no assignee at all the result is undefined, which the watch takes as no.
    return record?.$id === this.model.$getLink('assignedTo').id && record?.$isGone()
  }

  private leaveAssignee() {
    // Emptying the link also turns the watched condition false, so the message appears once for
    // each loss.
    this.model.assignedTo = null
    tellRefused(this.$toast, [{ name: this.assignee?.name, error: GONE }])
  }

  private async choose() {
    const { project, model } = this
    // For an asset within a project, the people to choose from are determined by the project of
    // the task, not by the linking record.
    const owner = getCollection(project) === ASSET_PROJECT_COLLECTION ? model.project : project
    if (!owner) return
    try {
      const chosen = await chooseAssignee(
        this.selectorsService,
        this.$permissions.getTargetForProject(owner),
        model.assignedTo ?? null,
      )
      // Undefined means that no choice was made and leaves the model alone; null goes through and
      // removes the assignee.
      if (chosen !== undefined) this.$scope.$applyAsync(() => this.onPersonSelect(chosen))
    } catch (err) {
      logger.error({ err }, CHOICE_FAILED)
    }
  }

  private async send() {
    const { model, $modal, $toast } = this
    if (model.isPrivate) model.assignedTo = null
    if (!model.$validate()) {
      console.warn(model.$errors)
      // Throwing rejects the save before anything is sent, and the dialog stays open with what was
      // entered.
      throw model.$errors
    }
    let created: unknown
    try {
      created = await model.create(this.getOptions())
    } catch (error) {
      // The member is told of each failure, but only faults are also logged as errors.
      if (isFault(error)) console.error(error)
      tellCreateChildError(this, 'projects.child.task_simple.label', error)
      throw error
    }
    $toast.showI18nMessage({ messageId: 'tasks.create.success.message', type: 'info' })
    $modal.hide(created ?? undefined)
  }

  /** A hidden answer does not count: existing assets get an asset's task only if future ones do. */
  private getOptions(): SpreadOptions {
    const { addToProject, addToExisting } = this.options
    // With addToProject false and addToExisting true, the copy that is sent has addToExisting
    // false. The form's own answers stay, so the tick is back if addToProject is turned on again.
    // An undefined addToProject changes nothing.
    return addToProject === false && addToExisting
      ? { ...this.options, addToExisting: false }
      : this.options
  }
}
