/*
 * Lists the team types of the current organization and lets a member create, edit and delete them.
 * The organization's id feeds an access watch, and its emissions start observeTeamTypes, whose
 * results set teamTypes and loadingMode. The actions do not touch the list themselves: a change
 * shows once that stream emits again.
 */
import type angular from 'angular'
import { map, switchMap } from 'rxjs'
import { getOrganization, getOrganizationReduxItem } from '~/app/model/selectors'
import { personnelStates } from '~/app/navigation/state-names'
import { watchAccess } from '~/app/navigation/watch-access'
import { RowsAtWork } from '~/core-components/lists/rows-at-work'
import { LOSS } from '~/core-components/overlays/popup'
import { LOADED, LOADING, type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { getDeletionMessage } from '~/core-utilities/failures'
import { blockPromise } from '~/core-utilities/misc'
import type { Services } from '~/platform/services'
import { observeTeamTypes } from './current-team-types'
import { teamTypeDialog } from './dialogs'

const MAY_EDIT = 'organization_team-types_edit'

type TeamType = InstanceType<Services['TeamTypeDomain']>

/** Lists the kinds of teams that the current organization has. */
export class TeamTypesManageController {
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$permissions',
    '$modal',
    '$popup',
    '$translate',
    '$toast',
  ]

  teamTypes: TeamType[] = []
  /** Unset until the first list is there. */
  loadingMode?: LoadingMode
  readonly working = new RowsAtWork()

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    $permissions: Services['$permissions'],
    private readonly $modal: Services['$modal'],
    private readonly $popup: Services['$popup'],
    private readonly $translate: Services['$translate'],
    private readonly $toast: Services['$toast'],
  ) {
    const access$ = watchAccess(
      { $toast, $ngRedux: store },
      {
        id$: store.state$.pipe(map((state) => getOrganizationReduxItem(state).id)),
        // The id comes from id$ above, so the permission asked for is that of the organization
        // which is current at the time.
        watch: (id) => $permissions.watchOrganizationPermission(id, MAY_EDIT),
        title: 'teams.types.manage.header.label',
        wayOut: personnelStates.personnelHome,
      },
    )
    // When access$ emits again, switchMap drops the earlier subscription, so its results no longer
    // reach the page.
    const teamTypes$ = access$.pipe(switchMap(() => observeTeamTypes(store)))
    $scope.$subscribeOnScope(teamTypes$, (teamTypes) =>
      $scope.$applyAsync(() => {
        this.teamTypes = teamTypes ?? []
        // A missing list differs from an empty one: undefined gives LOADING, [] gives NO_DATA, and
        // a list with one type gives LOADED.
        this.loadingMode = teamTypes?.length ? LOADED : teamTypes ? NO_DATA : LOADING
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
    if (!isConfirmed) return
    // The type counts as at work while its deletion runs. A refusal is caught and told here, so
    // remove still resolves.
    await this.working
      .during(teamType, teamType.$delete())
      .catch((error) => this.tellFailure(teamType, error))
  })

  /** The row stays, as the type does. */
  private tellFailure({ name: label }: TeamType, error: unknown) {
    // The text depends on the failure: a status code of 401, for instance, gives
    // 'delete.permission.denied.message'.
    const messageId = getDeletionMessage(error)
    return this.$toast.showI18nMessage({ messageId, messageParams: { label }, type: 'error' })
  }

  private open(teamType: TeamType | null) {
    // Read when the dialog opens, so a new type is linked to the organization that is current at
    // that moment.
    const organization = getOrganization(this.store.getState())
    return this.$modal.show({ ...teamTypeDialog, locals: { teamType, organization } })
  }
}
