import type angular from 'angular'
import { stateGoBack } from '~/app/navigation/router-actions'
import { personnelStates } from '~/app/navigation/state-names'
import { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import { confirmDeletion } from '~/core-components/overlays/popup'
import { getLinkId } from '~/core-utilities/links'
import { sortByPropertyAccessor } from '~/core-utilities/lists'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { tellFailure } from '~/core-utilities/tell-save-failure'
import { childrenOf } from '~/domain/realtime'
import type { Services } from '~/platform/services'
import { teamEditDialog } from './dialogs'

type Person = InstanceType<Services['PersonDomain']>
type Team = InstanceType<Services['TeamDomain']>

const CAN_EDIT = 'organization_teams_edit'

/** Shows one team with its members. It may belong to another organization than the current one. */
export class TeamsDetailController {
  static readonly $inject = [
    '$scope',
    'team',
    '$ngRedux',
    '$permissions',
    '$modal',
    '$popup',
    '$toast',
    '$translate',
    '$exceptionHandler',
  ]

  permissions: { canEdit?: boolean } = {}
  personnel: Person[] = []
  /** The signed-in member belongs to the team. */
  isMember = false
  private readonly record: Team | null

  constructor(
    private readonly $scope: angular.IScope,
    /** None where the address names no team. */
    team: Team | null,
    private readonly store: Services['$ngRedux'],
    $permissions: Services['$permissions'],
    private readonly $modal: Services['$modal'],
    readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    readonly $translate: Services['$translate'],
    private readonly report: Services['$exceptionHandler'],
  ) {
    this.record = team
    if (!team) return
    $permissions.bindOrg($scope, this, { canEdit: CAN_EDIT }, team.$getLink('organization'))
    this.followMembers(team)
  }

  /** None either once the record has been deleted. */
  get team() {
    return this.record?.$isGone() ? null : this.record
  }

  openEditor = () =>
    void this.$modal.show({ ...teamEditDialog, locals: { team: this.team, teamType: null } })

  openContext = () => {
    const { team } = this
    if (!team) return
    this.store.dispatch(
      showContextMenuByPermission({
        titleMessageId: 'teams.details.context.title.label',
        titleMessageParams: { teamType: team.type?.name ?? '' },
        cancelMessageId: 'defaults.context.cancel.label',
        actions: [
          {
            permission: CAN_EDIT,
            target: team.$getLink('organization'),
            action: {
              messageId: 'teams.details.context.delete.label',
              action: () => void this.deleteTeam(team),
              important: true,
            },
          },
        ],
      }),
    )
  }

  private async deleteTeam(team: Team) {
    const { $translate, store } = this
    const teamType = team.type?.name ?? ''
    const title = $translate.text('personnel.home.context.teams.delete.label', { teamType })
    try {
      if (!(await confirmDeletion(this, title, team.name))) return
      await team.$delete()
      store.dispatch(stateGoBack({ state: personnelStates.personnelHome }))
    } catch (error) {
      this.report(error, 'TeamDetailController.deleteTeam error occurred deleting user')
      tellFailure(this.$toast, error)
    }
  }

  private followMembers(team: Team) {
    const members$ = team.$getMembersList().$toObservable({ loadItems: true, throttle: 0 })
    this.$scope.$subscribeOnScope(members$, (members) =>
      this.$scope.$applyAsync(() => {
        this.personnel = childrenOf(members).toSorted(sortByPropertyAccessor(String, true, true))
        const userId = getSignedInUserId()
        this.isMember = this.personnel.some(
          (person) => (getLinkId(person, 'aliasFor') ?? person.$id) === userId,
        )
      }),
    )
  }
}
