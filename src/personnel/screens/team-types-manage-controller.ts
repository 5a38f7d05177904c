import type angular from 'angular'
import { getOrganization } from '~/app/model/selectors'
import { LOSS } from '~/core-components/overlays/popup'
import { LOADED, type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { getDeleteErrorMessage } from '~/core-utilities/i18n'
import { blockPromise } from '~/core-utilities/misc'
import type { Services } from '~/platform/services'
import { observeTeamTypes } from './current-team-types'
import { teamTypeDialog } from './dialogs'

type TeamType = InstanceType<Services['TeamTypeDomain']>

/** Lists the kinds of teams that the current organization has. */
export class TeamTypesManageController {
  static readonly $inject = ['$scope', '$ngRedux', '$modal', '$popup', '$translate', '$toast']

  teamTypes: TeamType[] = []
  /** Unset until the first list is there. */
  loadingMode?: LoadingMode

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    private readonly $modal: Services['$modal'],
    private readonly $popup: Services['$popup'],
    private readonly $translate: Services['$translate'],
    private readonly $toast: Services['$toast'],
  ) {
    $scope.$subscribeOnScope(observeTeamTypes(store), (teamTypes) =>
      $scope.$applyAsync(() => {
        this.teamTypes = teamTypes ?? []
        this.loadingMode = teamTypes?.length ? LOADED : NO_DATA
      }),
    )
  }

  create = blockPromise(() => this.open(null))
  edit = blockPromise((teamType: TeamType) => this.open(teamType))

  remove = blockPromise(async (teamType: TeamType) => {
    const isConfirmed = await this.$popup.confirm({
      title: this.$translate.text('teams.types.delete.label'),
      cssClass: LOSS,
      template: this.$translate.instant('teams.types.delete.message', { teamType: teamType.name }),
    })
    if (isConfirmed) await teamType.$delete().catch((error) => this.tellFailure(teamType, error))
  })

  /** The row stays, as the type does. */
  private tellFailure({ name: label }: TeamType, error?: { statusCode?: number }) {
    const messageId = getDeleteErrorMessage(error?.statusCode)
    return this.$toast.showI18nMessage({ messageId, messageParams: { label }, type: 'error' })
  }

  private open(teamType: TeamType | null) {
    const organization = getOrganization(this.store.getState())
    return this.$modal.show({ ...teamTypeDialog, locals: { teamType, organization } })
  }
}
