/*
 * Runs the dialog that creates or edits a milestone; a given milestone means editing, null means
 * creating. The form works directly on `model`, and `save` validates it, sends it and closes the
 * dialog with the result. A failure is thrown on, so the dialog stays open and the caller learns
 * of it. `revertOnLeave` ties the model to the scope, so that unsaved edits are undone when the
 * dialog goes.
 */
import type angular from 'angular'
import { isFault } from '~/core-utilities/failures'
import { blockPromise } from '~/core-utilities/misc'
import type { InstanceNamed } from '~/domain/entities'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { MessageKey } from '~/i18n/en'
import { buildLogger } from '~/milestones/logger'
import type { Services } from '~/platform/services'
import { tellCreateChildError } from '~/projects/create-child-error'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { TaskType } from '~/tasks/task-type'
import template from './create-milestone.html?raw'
import '~/core-components/entry/form/form-warning.css'

type Milestone = InstanceNamed<'MilestoneDomain'>

const logger = buildLogger('controllers')

/** Creates a milestone of a project in a dialog, or edits the one that it is given. */
export class MilestonesCreateController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    '$translate',
    'MilestoneDomain',
    'milestone',
    'project',
    'taskType',
  ]

  /**
   * When editing, this is the given object and not a copy, so typing changes it for everybody who
   * holds it until it is saved or reverted.
   */
  readonly model: Milestone
  readonly header: MessageKey
  /** Milestones that are made among the tasks of one asset are there for all of them. */
  readonly showWarning: boolean
  /** After a failure the dialog stays, with what was typed. */
  readonly save = blockPromise(() => this.saving(this.send()))
  /**
   * Set at the end of the constructor, because it needs the model. `save` is initialized earlier
   * but reads this field only when it is called.
   */
  private readonly saving

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    readonly $toast: Services['$toast'],
    readonly $translate: Services['$translate'],
    MilestoneDomain: Services['MilestoneDomain'],
    private readonly milestone: Milestone | null,
    project: object,
    taskType: TaskType,
  ) {
    // False for a project's list, true for the lists of a template or an asset. It only matters
    // for a new milestone; an edited one keeps its own value.
    const assetSpecific = taskType !== TaskType.PROJECT
    this.model =
      milestone ?? (MilestoneDomain.$factory.create({ project, assetSpecific }) as Milestone)
    this.header = milestone ? 'milestones.edit.header.label' : 'milestones.create.header.label'
    // Shown only for a new milestone in an asset's list. A template's milestone is asset-specific
    // too but gets no warning.
    this.showWarning = !milestone && taskType === TaskType.ASSET
    this.saving = revertOnLeave($scope, this.model)
  }

  /**
   * Reverts nothing itself; that is left to the handler `revertOnLeave` puts on the scope.
   */
  cancel = () => this.$modal.cancel()

  /**
   * Validates, saves and closes, in this order. It rejects with the model's errors when validation
   * fails, before any request, or with the error of the request.
   */
  private async send() {
    const { model, milestone } = this
    if (!model.$validate()) {
      logger.warn({ errors: model.$errors }, 'Validation failed')
      throw model.$errors
    }
    try {
      const saved = await (milestone ? model.update() : model.create())
      if (!milestone)
        this.$toast.showI18nMessage({
          messageId: 'milestones.create.success.message',
          type: 'info',
        })
      // `update` can resolve to null, and then the model itself is handed over. This line is
      // reached only after a successful save.
      this.$modal.hide(saved || model)
    } catch (err) {
      if (isFault(err)) logger.error({ err }, 'The milestone could not be saved')
      // Passes the controller itself, as the helper takes `$toast` and `$translate` from it; that
      // is why these two are not private. A failed edit shows no message from here.
      if (!milestone) tellCreateChildError(this, 'projects.child.milestone_simple.label', err)
      // Without this `save` would resolve, and a failure would look like a saved milestone to
      // `saving` and to the caller.
      throw err
    }
  }
}

/** What opens the dialog, beside its locals `milestone`, `project` and `taskType`. */
export const modalOptions = {
  template,
  controller: MilestonesCreateController,
  controllerAs: 'milestonesCreate',
  animation: 'slide-in-up',
} as const
