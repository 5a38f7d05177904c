/*
 * Binds one person record to the detail page: what the viewer may edit, the person's teams, a
 * user's presence, and an in-place editor. Edits are typed straight into the shared record, so
 * leaving the page has to revert them unless a save is on its way. If such a save fails once the
 * page is gone, what was typed is parked in `leftEdits`; the message's retry opens the page anew,
 * and its constructor takes the edits up. The `person` getter decides what is still shown after a
 * deletion.
 */
import type { StateService } from '@uirouter/angularjs'
import type angular from 'angular'
import { getUser } from '~/app/model/selectors'
import { leaveWhenGone } from '~/app/navigation/leave-when-gone'
import { personnelStates } from '~/app/navigation/state-names'
import { dayjs } from '~/core-utilities/dates'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { getId, getLinkId } from '~/core-utilities/links'
import { bindToExit } from '~/core-utilities/misc'
import { beginEdit } from '~/core-utilities/running-edits'
import { serverNow } from '~/core-utilities/server-time'
import { tellSaveFailure } from '~/core-utilities/tell-save-failure'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import { childrenOf } from '~/domain/realtime'
import { observePresence, PRESENCE_STATE, type PresenceState } from '~/personnel/presence'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { tellLeftFailure } from '~/state/requests/save-failures'
import { groupTeams, type TeamGroup } from './team-groups'

type Person = InstanceType<Services['PersonDomain']>

/**
 * The fields whose input outlives a failed save; one that is missing here would not be brought
 * back by a retry.
 */
const EDITED = ['name', 'role', 'phone', 'email'] as const

/** How an edit goes on whose save has failed after its page had gone. */
const leftEdits = new WeakMap<Person, readonly (() => void)[]>()

const PRESENCE_MESSAGES = {
  [PRESENCE_STATE.LEGACY]: 'personnel.presence.legacy.message',
  [PRESENCE_STATE.ONLINE]: 'personnel.presence.online.message',
  [PRESENCE_STATE.AWAY]: 'personnel.presence.away.message',
  [PRESENCE_STATE.OFFLINE]: 'personnel.presence.last_seen.message',
} as const

/** Shows a contact or a member's profile, and edits it in place. */
export class PersonnelDetailController {
  static readonly $inject = [
    '$scope',
    'person',
    '$ngRedux',
    '$permissions',
    '$translate',
    'InPlaceEditorFactory',
    '$toast',
    '$state',
  ]

  readonly teamPage = personnelStates.teamsDetail
  /** The member's own profile. */
  isUser = false
  permissions: { canEdit?: boolean } = {}
  teamGroups: TeamGroup[] = []
  /** Where a user is now, in words. */
  presence = ''
  personnelEditor?: InstanceType<Services['InPlaceEditorFactory']>
  private readonly record: Person | null

  constructor(
    private readonly $scope: angular.IScope,
    /** None where the address names nobody. */
    person: Person | null,
    $ngRedux: Services['$ngRedux'],
    $permissions: Services['$permissions'],
    private readonly $translate: Services['$translate'],
    InPlaceEditor: Services['InPlaceEditorFactory'],
    private readonly $toast: Services['$toast'],
    private readonly $state: StateService,
  ) {
    // Set before the early return, so that without a person the getters give null and the other
    // fields keep their defaults.
    this.record = person
    if (!person) return
    const userId = getLinkId(person, 'aliasFor')
    // Without the test for null, a contact, who has no `aliasFor`, would pass for the user's own
    // profile whenever the state gives no user id either.
    this.isUser = userId !== null && userId === getId(getUser($ngRedux.getState()))
    const saving = revertOnLeave($scope, person)
    // A promise remembers that the scope is gone, so a save that fails after the event still finds
    // it resolved; a listener added at that point would miss it.
    const left = new Promise((resolve) => $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, resolve))
    let isSavingOn = false
    const editor = new InPlaceEditor({
      getModel: () => person,
      update: () =>
        saving(person.$save()).catch((error) => {
          // While the page is open the failure is told at once; the same goes for a deleted
          // person, to whom no retry could lead back.
          if (!isSavingOn || person.$isGone()) return tellSaveFailure($toast)(error)
          // One function for each field, which puts the typed value back into the record when it
          // is called.
          const takeUps = EDITED.map((name) => person.$$values.$value(name).holdEdit())
          const isToTell = error !== EDITING_GOES_ON
          // `isSavingOn` is read again once the scope is gone, because the exit callback may have
          // set it anew since the failure.
          left.then(() => isSavingOn && isToTell && this.tellLeftFailure(person, takeUps))
          throw error
        }),
    })
    this.personnelEditor = editor
    // A save that is on its way goes on.
    bindToExit(
      $scope,
      () => editor.isEditMode() && !editor.isWorking() && person.$isDirty(),
      () => {
        // Remembers whether a save was under way at the exit, which decides how its failure is
        // told.
        isSavingOn = editor.isWorking()
      },
    )
    // Found only if the same record object is opened again, as the map is keyed by identity. The
    // editor opens later, on ENTER.
    const leftEdit = leftEdits.get(person)
    if (leftEdit) {
      for (const takeUp of leftEdit) takeUp()
      $scope.$on(VIEW_EVENTS.ENTER, () => editor.edit())
    }
    // The condition uses the getter, so a deleted person with unsaved input doesn't count as gone
    // until the edit is over.
    leaveWhenGone({ $toast, $ngRedux }, $scope, () => this.person === null, {
      messageId: 'personnel.details.deleted.message',
      state: personnelStates.personnelHome,
    })
    this.followTeams(person)
    if (userId) this.followPresence(person)
    // Members may edit their own profile without asking for a right. For others the right depends
    // on whether the record belongs to a user, and it is looked up in the person's organization,
    // not the current one.
    if (this.isUser) this.permissions = { canEdit: true }
    else {
      const canEdit = userId ? 'organization_access_edit' : 'organization_personnel_edit'
      $permissions.bindOrg($scope, this, { canEdit }, person.$getLink('organization'))
    }
  }

  /** None either once the record has been deleted. What was entered stays readable. */
  get person() {
    const { record, personnelEditor } = this
    const isEdited = personnelEditor?.isEditMode() && record?.$isDirty()
    return record?.$isGone() && !isEdited ? null : record
  }

  /** Whose name and face are shown: those of a profile are its user's. */
  get delegate() {
    return this.person?.getDelegatePerson() ?? this.person
  }

  onClickEdit = () => this.personnelEditor?.edit()

  /** Its message leads back to the page, with what was entered. */
  private tellLeftFailure(person: Person, takeUps: readonly (() => void)[]) {
    const { $toast, $translate, $state } = this
    const { $id: personId, COLLECTION: collection, name } = person
    // Marks the record as being edited for as long as the message stands; `onEnd` has to run to
    // release it.
    const end = beginEdit({ id: personId, collection })
    const retry = () => {
      // Has to be set before the state change, since the new page reads it in its constructor.
      // `reload` makes the router enter the state again even if it already shows this person.
      leftEdits.set(person, takeUps)
      const { personnelDetail } = personnelStates
      return $state.go(personnelDetail, { personId }, { reload: personnelDetail })
    }
    const onEnd = () => {
      leftEdits.delete(person)
      end()
    }
    tellLeftFailure({ $toast, $translate }, { name, retry, onEnd })
  }

  private followTeams(person: Person) {
    const teams$ = person.$getTeamsList().$toObservable({ loadItems: true, throttle: 0 })
    this.$scope.$subscribeOnScope(teams$, (teams) =>
      this.$scope.$applyAsync(() => {
        this.teamGroups = groupTeams(childrenOf(teams))
      }),
    )
  }

  private followPresence(person: Person) {
    const describe = (state: PresenceState) => {
      // The later of the two times counts: 1000 and 3000 give 3000. It is compared with the
      // server's time, so that a wrong device clock doesn't distort the result.
      const latest = Math.max(Number(person.lastOnline), Number(person.lastSeen))
      return this.$translate.text(PRESENCE_MESSAGES[state], {
        ago: dayjs(latest).from(serverNow()),
      })
    }
    this.$scope.$subscribeOnScope(observePresence(person), (state) =>
      this.$scope.$applyAsync(() => {
        this.presence = describe(state)
      }),
    )
  }
}
