/*
 * Connects the list of people and teams to its menus, dialogs and pages. The view gets its
 * callbacks through `viewProps`; these build the entries from personnel-menus with the controller
 * itself as the actions, and showMenu dispatches them to the store. The team types are kept up to
 * date by a subscription, while the organization is read from the state whenever it is needed, so
 * both follow a change of organization.
 */
import type angular from 'angular'
import { getOrganization } from '~/app/model/selectors'
import { stateGoForward } from '~/app/navigation/router-actions'
import { personnelStates } from '~/app/navigation/state-names'
import { type MenuEntry, showRecordMenu } from '~/core-components/overlays/context-menu'
import { confirmDeletion } from '~/core-components/overlays/popup'
import { getAsLink } from '~/core-utilities/links'
import { tellFailure } from '~/core-utilities/tell-save-failure'
import { inviteDialog } from '~/organizations/screens/invite-dialog'
import { buildLogger } from '~/personnel/logger'
import { TEAM_COLLECTION } from '~/personnel/names'
import type { PeopleRecord } from '~/personnel/people-record'
import { reduxList } from '~/personnel/store/people-list'
import type { Services } from '~/platform/services'
import { observeTeamTypes } from './current-team-types'
import { personCreateDialog, teamEditDialog } from './dialogs'
import {
  buildOptions,
  buildRecordOptions,
  type PersonnelActions,
  type TeamType,
} from './personnel-menus'

const logger = buildLogger('controllers')

const logFailure = (err: unknown) =>
  logger.error({ err }, 'Error occurred in PersonnelHomeController')

/** Leads from the people and teams of the current organization to what can be done with them. */
export class PersonnelHomeController implements PersonnelActions {
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$modal',
    '$popup',
    '$toast',
    '$translate',
    'PersonDomain',
  ]

  readonly viewProps = {
    onClickOptions: () => {
      // The types are read when the menu opens, so it offers those known at that moment.
      this.showMenu(buildOptions(this.teamTypes, this), {
        titleMessageId: 'personnel.home.context.title.label',
      })
    },
    onClickItem: (_event: unknown, record: PeopleRecord) => this.goToDetails(record),
    onItemContextMenu: (_event: unknown, record: PeopleRecord) => {
      this.showMenu(buildRecordOptions(record, this), {
        titleMessageId: 'default.options.context.title.label',
        titleMessageParams: { name: record.name ?? '' },
      })
    },
  }
  private teamTypes: TeamType[] = []

  constructor(
    $scope: angular.IScope,
    private readonly store: Services['$ngRedux'],
    private readonly $modal: Services['$modal'],
    readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    readonly $translate: Services['$translate'],
    private readonly PersonDomain: Services['PersonDomain'],
  ) {
    $scope.$subscribeOnScope(observeTeamTypes(store), (teamTypes) => {
      // Without an organization the stream gives null, which becomes an empty list for the menu.
      this.teamTypes = teamTypes ?? []
    })
  }

  /**
   * This and the other actions are arrow functions in fields because the menu builders destructure
   * them from the controller; a prototype method would lose its `this` there.
   */
  goTo = (state: string, params?: Record<string, string>) =>
    void this.store.dispatch(stateGoForward({ state, params }))

  createContact = () => {
    const locals = { profile: null, organization: this.organization }
    this.$modal.show({ ...personCreateDialog, locals })
  }

  createTeam = (teamType: TeamType) => {
    this.$modal.show({ ...teamEditDialog, locals: { team: null, teamType } })
  }

  createTeamOfOtherType = () => {
    // Passed as a function, so the organization is looked up when the selector asks for the list.
    const loadList = () => this.organization?.$getTeamTypesList()
    this.$modal
      .showBasicSelector<TeamType>({
        locals: { header: 'team.types.select.header.label', loadList },
      })
      .then(this.createTeam)
      .catch(logFailure)
  }

  invite = ({ id }: PeopleRecord) => {
    // Taken before the wait, so a change of organization while the person loads doesn't alter
    // where the invitation belongs.
    const { organization } = this
    // A row of the list is just a record of display data; the dialog gets the loaded person.
    this.PersonDomain.$get(id)
      .then((person) => {
        this.$modal.show({ ...inviteDialog, locals: { person, invite: null, organization } })
      })
      .catch((err) => {
        // Logged and also shown to the user, unlike a failed removal or selection, which is only
        // logged.
        logFailure(err)
        tellFailure(this.$toast, err)
      })
  }

  remove = (record: PeopleRecord) => {
    this.askAndRemove(record).catch(logFailure)
  }

  private get organization() {
    return getOrganization(this.store.getState())
  }

  private goToDetails({ id, collection }: PeopleRecord) {
    // The two pages take their id under different names, `teamId` and `personId`.
    if (collection === TEAM_COLLECTION) this.goTo(personnelStates.teamsDetail, { teamId: id })
    else this.goTo(personnelStates.personnelDetail, { personId: id })
  }

  /** Offers of the entries what the member may do in the current organization. */
  private showMenu(entries: MenuEntry[], title: object) {
    const target = getAsLink(this.organization)
    // Entries name rights that apply within an organization, so without one no menu is shown.
    if (!target) return
    this.store.dispatch(showRecordMenu(title, target, entries))
  }

  private async askAndRemove({ id, collection, name, type, organization }: PeopleRecord) {
    const title =
      collection === TEAM_COLLECTION
        ? this.$translate.text('personnel.home.context.teams.delete.label', {
            teamType: type?.name ?? '',
          })
        : this.$translate.text('personnel.home.context.person.delete.label')
    // The controller is handed over whole; `$popup` and `$translate` are the services it does not
    // declare private. Unless the user confirms, nothing is dispatched.
    if (!(await confirmDeletion(this, title, name))) return
    // The parent is the organization of the record, not the one that is current after the dialog
    // has closed.
    this.store.dispatch(
      reduxList.actions.deleteItem({ id, collection, label: name }, { parentId: organization?.id }),
    )
  }
}
