/*
 * Drives the dialog that adds or edits one file requirement. The constructor takes the given
 * requirement or creates a fresh instance, and edits go straight to that instance; leaving the
 * scope without saving undoes them. `save` validates first, then updates or creates, and the
 * dialog closes only once that call has succeeded.
 */
import type angular from 'angular'
import { getAsset, getProject } from '~/app/model/selectors'
import { ENVIRONMENT, ENVIRONMENTS } from '~/core-utilities/constants'
import { isFault } from '~/core-utilities/failures'
import { getId, getLinkId } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
import type { InstanceNamed } from '~/domain/entities'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { SPREAD_OPTIONS, type SpreadOptions } from '~/tasks/spread-options'
import { TaskType } from '~/tasks/task-type'
import type { FileRequirementDialogConfig } from './requirement-create-modals'

type Requirement =
  InstanceNamed<'FileRequirementDomain'> | InstanceNamed<'AssetFileRequirementDomain'>

/** A task that only one asset has says nothing to the others. */
const buildOptions = (taskType: TaskType, task: object): SpreadOptions => {
  const options = SPREAD_OPTIONS[taskType]
  // The link to a `task` decides: an asset task that has one keeps the options of its type, and
  // one without it gets both asset switches turned off. Copying keeps changes made in the dialog
  // out of the shared `SPREAD_OPTIONS`.
  if (taskType !== TaskType.ASSET || getLinkId(task, 'task')) return { ...options }
  return { ...options, showProjectAssetTaskOptions: false, showAssetTaskOptions: false }
}

/** What is asked of files: a new requirement of a task, or one that there is. */
export class RequirementsFilesCreateController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$ngRedux',
    '$injector',
    'task',
    'requirement',
    'ctrlConfig',
  ]

  readonly model: Requirement
  readonly header: string
  /** Of a new requirement. */
  readonly options?: SpreadOptions
  readonly canExcludeComplete = ENVIRONMENT === ENVIRONMENTS.DEVELOP
  /**
   * `saving` is assigned later, in the constructor, which works because the arrow reads it only
   * when `save` is called.
   */
  readonly save = blockPromise(() => this.saving(this.send()))
  private readonly saving

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    private readonly store: Services['$ngRedux'],
    private readonly $injector: Services['$injector'],
    task: object,
    private readonly requirement: Requirement | null,
    private readonly ctrlConfig: FileRequirementDialogConfig,
  ) {
    Object.assign($scope, { addReq: this })
    this.header = ctrlConfig.header
    this.model = requirement ?? this.build(task)
    // The instance is handed over before the form can change it, as its present values are what
    // leaving must bring back.
    this.saving = revertOnLeave($scope, this.model)
    if (!requirement) this.options = buildOptions(ctrlConfig.taskType, task)
  }

  cancel = () => this.$modal.cancel()

  private build(task: object) {
    const { taskType, domainClass } = this.ctrlConfig
    const state = this.store.getState()
    const place =
      taskType === TaskType.ASSET ? { assetTask: task, ast: getId(getAsset(state)) } : { task }
    const { $factory } = this.$injector.get(domainClass)
    return $factory.create({ prj: getId(getProject(state)), ...place }) as Requirement
  }

  private async send() {
    const { model, requirement, $modal, $toast } = this
    if (!model.$validate()) {
      console.warn(model.$errors)
      throw model.$errors
    }
    if (requirement) {
      await requirement.update()
      // Closing without a value tells the opener that nothing new was made. A failed update throws
      // before this and leaves the dialog open.
      return $modal.hide()
    }
    try {
      const created = await model.create(this.options)
      $toast.showI18nMessage({ messageId: 'requirements.create.success.message', type: 'info' })
      $modal.hide(created ?? undefined)
    } catch (error) {
      // A fault is logged as well, but whatever the error, it is thrown on to the caller of `save`
      // and the dialog stays open.
      if (isFault(error)) console.error(error)
      throw error
    }
  }
}
