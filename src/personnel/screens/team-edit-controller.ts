/*
 * Runs the dialog that creates a team or edits one, and keeps the choice of members apart from the
 * team's own fields. The wishes sit in wanted and the known records in people; chosen is worked
 * out from both whenever somebody is toggled or followTeam emits. Saving takes two steps, first
 * the team and then its members, because the members are sent through the saved team. A failed
 * attempt leaves the dialog open, and the next one goes on from what was reached.
 */
import type angular from 'angular'
import { getOrganization } from '~/app/model/selectors'
import { WantedMembers } from '~/core-components/choosing/wanted-members'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { unlessCancelled } from '~/core-utilities/cancelled-saves'
import { isFault } from '~/core-utilities/failures'
import { listFieldErrors } from '~/core-utilities/field-errors'
import { sortByProperty } from '~/core-utilities/lists'
import { blockPromise } from '~/core-utilities/misc'
import { sendChosen } from '~/core-utilities/send-chosen'
import { tellRefused, tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { asLink } from '~/domain/entities'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import type { MessageKey } from '~/i18n/en'
import type { PeopleRecord } from '~/personnel/people-record'
import { defaultFilterOptions } from '~/personnel/store/people-choice'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { followTeam } from './follow-team'

type Team = InstanceType<Services['TeamDomain']>

const FAILED = 'TeamManagementDialogController.save error occurred'
const TYPE_GONE = { code: 'team.types.gone.message' } satisfies { code: MessageKey }

/** Makes a team of a given type, or edits one, and chooses its members. */
export class TeamsEditDialogController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$ngRedux',
    '$toast',
    '$exceptionHandler',
    'TeamDomain',
    'team',
    'teamType',
  ]

  readonly filterOptions = { ...defaultFilterOptions, includeTeams: false }
  team: Team
  /** Who will be in the team, by name. */
  chosen: PeopleRecord[] = []
  /** Whose coming or going is on its way to the server. */
  sent: ReadonlySet<string> = new Set()
  readonly save = blockPromise(() => this.send())
  private readonly saving
  private readonly wanted = new WantedMembers()
  /** Everybody who was in the team or chosen here, by id. */
  private readonly people = new Map<string, PeopleRecord>()

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly store: Services['$ngRedux'],
    private readonly $toast: Services['$toast'],
    private readonly report: Services['$exceptionHandler'],
    TeamDomain: Services['TeamDomain'],
    /** The one to edit; without it a new one is made. */
    team: Team | null,
    teamType: object | null,
  ) {
    this.team = team ?? (TeamDomain.$factory.create() as Team)
    // Either somebody to add or somebody to remove is enough to count as begun work.
    const hasChosen = () => Object.values(this.wanted.list()).some((people) => people.length > 0)
    // addWorkPlace runs at once; what it returns is the listener that is called when the scope is
    // destroyed.
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, addWorkPlace(hasChosen))
    // Handed over as a function because saveTeam replaces this.team once the server has made it,
    // and leaving must revert the team that is current then.
    this.saving = revertOnLeave($scope, () => this.team)
    if (team) this.followMembers(team)
    else {
      // Both links are set just for a new team. The organization link is needed at once, as
      // organizationId reads it.
      this.team.$setLink('type', asLink(teamType))
      this.team.$setLink('organization', asLink(getOrganization(store.getState())))
    }
  }

  /** The people of the team's own organization are offered, whichever is the current one. */
  get organizationId() {
    return this.team.$getLink('organization').id
  }

  cancel = () => this.$modal.cancel()

  toggle = (person: PeopleRecord) => {
    // Changes the wish alone. The record goes to update as well, because somebody just picked may
    // not be in the map yet, and chosen can only show people found there.
    this.wanted.toggle(person.id)
    this.update([person])
  }

  private update(people: readonly PeopleRecord[]) {
    // Records are added or replaced but not dropped; isExpected decides who is shown. With b and c
    // in the team, toggling a and b leaves a and c in chosen, while b stays in the map and can be
    // toggled back.
    for (const person of people) this.people.set(person.id, person)
    this.chosen = [...this.people.values()]
      .filter(({ id }) => this.wanted.isExpected(id))
      .sort(sortByProperty('name', true, true))
  }

  private followMembers(team: Team) {
    this.$scope.$subscribeOnScope(followTeam(this.store, team), ({ ids, people }) =>
      this.$scope.$applyAsync(() => {
        // Turns the ids into keys, so ['b', 'c'] becomes { b: true, c: true }. This has to come
        // before update, which asks wanted who is expected.
        this.wanted.follow(Object.fromEntries(ids.map((id) => [id, true])))
        this.update(people)
      }),
    )
  }

  private async send() {
    try {
      // The order matters: saveMembers calls updateMembers on this.team, which saveTeam may just
      // have replaced.
      await this.saving(unlessCancelled(this.saveTeam()))
      await this.saveMembers()
    } catch (error) {
      console.warn(FAILED, error)
      if (isFault(error)) this.report(error, FAILED)
      // Shows the message and then fails again with the error, so hide below is not reached and
      // the dialog stays open for another attempt.
      tellSaveFailure(this.$toast)(error)
    }
    this.$modal.hide()
  }

  private async saveTeam() {
    const { team } = this
    // An invalid team ends the save before a request is made, and its errors take the same way
    // through the catch in send.
    if (!team.$validate()) throw team.$errors
    if (team.$isPersisted()) return void (await team.update())
    const created = await team.create().then(undefined, (error) => {
      // It was chosen before the dialog opened, and has no field there.
      const isTypeGone = listFieldErrors(error).some(({ field }) => field === 'type')
      // An error on the field 'type' is swapped for one with a message of its own; other errors
      // pass on unchanged.
      throw isTypeGone ? TYPE_GONE : error
    })
    // A null answer must not become this.team. Throwing here keeps the draft, so the next attempt
    // creates again.
    if (!created) throw new Error('The server has not made the team')
    // From now on a further attempt edits it.
    this.team = created
    this.followMembers(created)
  }

  private async saveMembers() {
    const { adding: added, removing: removed } = this.wanted.list()
    const show = (sent: readonly string[]) =>
      this.$scope.$applyAsync(() => {
        this.sent = new Set(sent)
      })
    show([...added, ...removed])
    let count = added.length
    try {
      const refused = await sendChosen(added, (ids) => this.team.updateMembers(ids, removed))
      count -= refused.length
      // Removals travel along with the additions. If everybody to be added was refused, they are
      // sent once more on their own: with a to add and b to remove, refusing a takes count from 1
      // to 0, and updateMembers([], ['b']) follows.
      if (added.length && !count && removed.length) await this.team.updateMembers([], removed)
      // A refused wish is given up, or the next save would send it again.
      for (const { id } of refused) this.wanted.forget(id)
      tellRefused(
        this.$toast,
        refused.map(({ id, error }) => ({ name: this.people.get(id)?.name, error })),
      )
    } catch (error) {
      // A failure counts only if somebody was to come or go. With both lists empty it is logged,
      // and the dialog can still close.
      if (added.length || removed.length) throw error
      console.error(error)
    } finally {
      // Runs after success and failure alike, so that nobody stays marked as on the way.
      show([])
    }
    const tell = (messageId: string) => this.$toast.showI18nMessage({ messageId, type: 'info' })
    // By now count holds those who were accepted: three added and one refused give 2, and with 0
    // the message is left out.
    if (count) tell('teams.details.edit.members.added.message')
    if (removed.length) tell('teams.details.edit.members.removed.message')
  }
}
