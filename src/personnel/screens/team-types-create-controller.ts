/*
 * Runs the dialog that makes a type of team or edits one. The constructor settles on a single
 * model, either the given type or a new one linked to the organization, and the rest works on it.
 * Saving stores the model, announces it if it is new, and closes the dialog with the model as the
 * result.
 */
import type angular from 'angular'
import { blockPromise } from '~/core-utilities/misc'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { asLink } from '~/domain/entities'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'

type TeamType = InstanceType<Services['TeamTypeDomain']>

/** Makes a new type of teams, or edits one. */
export class TeamTypesCreateController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$toast',
    'TeamTypeDomain',
    'teamType',
    'organization',
  ]

  readonly model: TeamType
  readonly save = blockPromise(() => this.send())
  private readonly saving

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $toast: Services['$toast'],
    TeamTypeDomain: Services['TeamTypeDomain'],
    /** The one to edit; without it a new one is made. */
    private readonly teamType: TeamType | null,
    organization: object | null,
  ) {
    this.model = teamType ?? (TeamTypeDomain.$factory.create() as TeamType)
    if (!teamType) this.model.$setLink('organization', asLink(organization))
    // The model can be handed over directly, as this field is not reassigned after the
    // constructor.
    this.saving = revertOnLeave($scope, this.model)
  }

  cancel = () => this.$modal.cancel()

  private async send() {
    const { model, teamType, $toast, $modal } = this
    // The failure is told and then passed on, so a failed save neither announces a new type nor
    // closes the dialog.
    await this.saving(model.$save()).catch(tellSaveFailure($toast))
    if (!teamType)
      $toast.showI18nMessage({
        messageId: 'teams.types.create.success.message',
        messageParams: { teamType: model.name },
        type: 'info',
      })
    $modal.hide(model)
  }
}
