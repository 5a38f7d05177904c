/*
 * Backs the page of one team: it follows the team's members while the scope lives, and opens an
 * editor or a context menu from which the team can be deleted. The constructor sets up watches for
 * the edit permission, the members and the disappearance of the team, and none of them when no
 * team was given. Member data comes through followTeam and sets people, mode and isMember
 * together. Deleting runs from openContext to deleteTeam, which asks first, then deletes, then
 * navigates back.
 */
import type angular from 'angular'
import { leaveWhenGone } from '~/app/navigation/leave-when-gone'
import { stateGoBack } from '~/app/navigation/router-actions'
import { personnelStates } from '~/app/navigation/state-names'
import { menuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { confirmDeletion } from '~/core-components/overlays/popup'
import { getLinkId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { tellFailure } from '~/core-utilities/tell-save-failure'
import type { PeopleRecord } from '~/personnel/people-record'
import { organizationPeople } from '~/personnel/store/organization-people'
import { tellWait } from '~/platform/pages/tell-wait'
import type { Services } from '~/platform/services'
import type { ViewMode } from '~/state/enums'
import { retryFailed } from '~/state/lists/containers/create-redux-list'
import { teamEditDialog } from './dialogs'
import { followTeam } from './follow-team'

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
  people: PeopleRecord[] = []
  /** Unset until it is known who is in the team. */
  mode?: ViewMode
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
    // Set before the early return, so that the team getter answers null rather than undefined when
    // there is no team.
    this.record = team
    if (!team) return
    // The permission is asked of the organization that the team links to, since the current one
    // may be another.
    $permissions.bindOrg($scope, this, { canEdit: CAN_EDIT }, team.$getLink('organization'))
    this.followMembers(team)
    leaveWhenGone({ $toast, $ngRedux: store }, $scope, () => team.$isGone(), {
      messageId: 'teams.details.deleted.message',
      state: personnelStates.personnelHome,
    })
  }

  /** None either once the record has been deleted. */
  get team() {
    return this.record?.$isGone() ? null : this.record
  }

  openEditor = () =>
    void this.$modal.show({ ...teamEditDialog, locals: { team: this.team, teamType: null } })

  openContext = () => {
    // Read once, so that the menu entry deletes the team for which the menu was opened, even if
    // the getter answers null by then.
    const { team } = this
    if (!team) return
    this.store.dispatch(
      showRecordMenu(
        {
          titleMessageId: 'teams.details.context.title.label',
          titleMessageParams: { teamType: team.type?.name ?? '' },
        },
        team.$getLink('organization'),
        menuEntry(
          'teams.details.context.delete.label',
          () => void this.deleteTeam(team),
          CAN_EDIT,
          { important: true },
        ),
      ),
    )
  }

  private async deleteTeam(team: Team) {
    const { $translate, store } = this
    const teamType = team.type?.name ?? ''
    const title = $translate.text('personnel.home.context.teams.delete.label', { teamType })
    try {
      if (!(await confirmDeletion(this, title, team.name))) return
      await tellWait(team.$delete())
      // Reached only after the deletion has resolved: a declined confirmation returns above, and a
      // failure goes to the catch and leaves the member on the page.
      store.dispatch(stateGoBack({ state: personnelStates.personnelHome }))
    } catch (error) {
      this.report(error, 'TeamDetailController.deleteTeam error occurred deleting user')
      tellFailure(this.$toast, error)
    }
  }

  /**
   * What is tried again is the list of the organization's people, not the team record.
   */
  retry = () =>
    retryFailed(organizationPeople.reduxList, this.store.getState(), this.store.dispatch)

  private followMembers(team: Team) {
    this.$scope.$subscribeOnScope(followTeam(this.store, team), ({ people, mode }) =>
      this.$scope.$applyAsync(() => {
        // The fields are set inside $applyAsync, so that the digest that it schedules renders them
        // together.
        const userId = getSignedInUserId()
        // A person with an aliasFor link counts by the linked id, others by their own. For the
        // signed-in user 'u1', a person 'p1' whose aliasFor names 'u1' matches, although the two
        // ids differ.
        const isMember = people.some(
          (person) => (getLinkId(person, 'aliasFor') ?? person.id) === userId,
        )
        Object.assign(this, { people, mode, isMember })
      }),
    )
  }
}
