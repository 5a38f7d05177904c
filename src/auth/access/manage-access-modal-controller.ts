/*
 * Runs the dialog in which people and teams get, change and lose access to a private project or
 * task. The record is loaded first; from then on a stream delivers parts of the state, such as
 * members or permissions, and each part is assigned onto the controller for the template. Changes
 * go the other way: they are sent to the server, and the lists follow through the stream instead
 * of being edited here. Somebody picked to be added is kept apart in `toAdd` until the change has
 * succeeded.
 */
import type angular from 'angular'
import { distinctUntilChanged, EMPTY, map, merge, of, switchMap } from 'rxjs'
import { getOrganization, getOrgProfile } from '~/app/model/selectors'
import { DEFAULT_ROLES, type DefaultRole } from '~/auth/default-roles'
import { RowsAtWork } from '~/core-components/lists/rows-at-work'
import { type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { GONE } from '~/core-utilities/failures'
import { getId } from '~/core-utilities/links'
import { blockPerItem } from '~/core-utilities/misc'
import { tellRefused } from '~/core-utilities/tell-save-failure'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import {
  type AccessMember,
  type AccessTarget,
  accessMembers$,
  faceOf,
  isTeam,
  loadMember,
  loadTarget,
  type Member,
  setRole,
} from './access-members'
import { type AccessRights, accessRights$ } from './access-rights'
import type { PendingRoles } from './role-changes'

/**
 * Without a `target` nobody is picked yet, or the one picked is gone.
 */
interface Addition {
  target?: Member | null
  role: DefaultRole
}

/**
 * The names are also those of the controller's fields, and of the keys under which
 * `accessMembers$` delivers the lists.
 */
const GROUPS = [
  { name: 'teams', title: 'Teams' },
  { name: 'people', title: 'People', isAlwaysShown: true },
] as const

/** Who reaches a private project or task, and with which role. */
export class ManageAccessModalController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$ngRedux',
    '$permissions',
    'rxPermissionsService',
    '$roleChanges',
    'selectorsService',
    'FirebaseConnectionService',
    '$toast',
    'targetDomain',
  ]

  readonly faceOf = faceOf
  readonly groups = GROUPS
  readonly roles = DEFAULT_ROLES.toList()
  /** Empty until it is known. */
  isPrivate?: boolean
  /**
   * Set when the record could not be loaded, which ends the stream with nothing to follow.
   */
  loadingMode?: LoadingMode
  /**
   * Nothing is allowed until the stream has brought the actual rights.
   */
  permissions: AccessRights = { canEditAccess: false, isAdmin: false }
  teams?: AccessMember[]
  people?: AccessMember[]
  toAdd: Addition = { role: 'user' }
  /** The roles that are on their way to the server, by the ids of who gets them. */
  changes: PendingRoles = {}
  readonly working = new RowsAtWork()
  /**
   * Blocks per member, so that taking access from one person doesn't hold up the removal of
   * another.
   */
  readonly removeMember = blockPerItem((member?: Member | null) => this.remove(member))
  /**
   * Set by `follow`. Until then `promptUpdate` and `remove` return without doing anything.
   */
  private target?: AccessTarget
  /** The name of the one to add: of a deleted one nothing is left. */
  private picked: string | null = null

  /**
   * `$permissions` and `rxPermissionsService` are not private, because `follow` passes the
   * controller itself to `accessRights$`, which takes both from it.
   */
  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly store: Services['$ngRedux'],
    readonly $permissions: Services['$permissions'],
    readonly rxPermissionsService: Services['rxPermissionsService'],
    private readonly $roleChanges: Services['$roleChanges'],
    private readonly selectors: Services['selectorsService'],
    connection: Pick<Services['FirebaseConnectionService'], 'online$'>,
    $toast: Services['$toast'],
    targetDomain: unknown,
  ) {
    Object.assign($scope, { manageAccess: this })
    // Each value is a partial state. `switchMap` goes from the loaded record to its live parts, or
    // to the single mode for no data when there is none.
    const state$ = loadTarget(connection, targetDomain).pipe(
      switchMap((target) => (target ? this.follow(target) : of({ loadingMode: NO_DATA }))),
    )
    // The one picked can be deleted while the dialog is open. The choice is then cleared, and the
    // message uses the name kept in `picked`.
    $scope.$watch(
      () => this.toAdd.target?.$isGone(),
      (isGone) => {
        if (!isGone) return
        this.toAdd.target = null
        tellRefused($toast, [{ name: this.picked, error: GONE }])
      },
    )
    // The values may arrive outside a digest, so they are assigned within `$applyAsync` for the
    // template to notice.
    $scope.$subscribeOnScope(
      state$,
      (part) => void $scope.$applyAsync(() => void Object.assign(this, part)),
    )
  }

  close() {
    this.$modal.cancel()
  }

  selectPersonnel() {
    const { target } = this.toAdd
    // The selection gives a plain record, while roles need the domain's instance, so it is loaded
    // before it becomes the choice. The name is taken from the record, which has it even if the
    // instance turns out to be null.
    return this.selectors
      .selectPersonnelRedux({
        selected: target && { id: target.$id },
        exclusions: { nonUsers: true },
      })
      .then((person) => loadMember(person).then((member) => ({ member, name: person.name })))
      .then(
        ({ member, name }) => {
          this.toAdd.target = member
          this.picked = name
        },
        () => {
          // Closed without a choice: the former one stays.
        },
      )
  }

  showAddButton() {
    const { target } = this.toAdd
    // Waits for the list of people, without which an existing role would go unnoticed, and hides
    // the button while a change for the same member is on its way.
    return Boolean(target && this.people && !this.changes[target.$id])
  }

  /** What does not come about stays picked, to be tried again. */
  addMember() {
    const { target: member, role } = this.toAdd
    if (!member || !role) return
    // Whoever has this very role already needs no request, and the form is just cleared.
    if (this.roleOf(member.$id) === role) return this.reset()
    return this.promptUpdate(member, role)?.then((isDone) => {
      // Another member may have been picked during the request; that newer choice must not be
      // cleared.
      if (isDone && this.toAdd.target === member) this.reset()
    })
  }

  reset() {
    this.toAdd = { role: 'user' }
  }

  /** Asks whoever takes another role from somebody. */
  promptUpdate = (member?: Member | null, roleId?: string | null) => {
    const { changes, target } = this
    if (!target || !member || !roleId) return
    return this.$roleChanges.change(changes, {
      id: member.$id,
      roleId,
      profile: String(member),
      // A function and not a value: the lists are live, so the role may be another one by the time
      // it is needed.
      getRole: () => this.roleOf(member.$id),
      send: () => setRole(target, member, roleId),
      failure: 'default.roles.change.error',
      params: { name: String(target) },
    })
  }

  canEdit({ id, member }: AccessMember) {
    // For teams the permission is enough. People are also subject to the rules about owners and
    // about oneself.
    return isTeam(member) ? this.permissions.canEditAccess : this.canEditUser(id)
  }

  labelOf(roleId: string) {
    return this.$roleChanges.labelOf(roleId)
  }

  /** Nobody gives up being the owner by themselves, and only an owner changes an owner. */
  canEditUser(profileId?: string | null) {
    const { canEditAccess, isAdmin } = this.permissions
    const ownId = getId(getOrgProfile(this.store.getState()))
    const [ownRole, role] = [this.roleOf(ownId), this.roleOf(profileId)]
    // Comes before the check for admins, so an owner who is also an admin can't change their own
    // role either.
    if (profileId && profileId === ownId && ownRole === 'owner') return false
    // Without the permission this gives false; for an admin it gives true, whatever the roles in
    // the record are.
    if (!canEditAccess || isAdmin) return canEditAccess
    // From here on the roles in the record decide, so both members need one.
    if (!ownRole || !role) return false
    // A 'user' with the permission may change another 'user' but not an 'owner'; an 'owner' may
    // change both.
    return role !== 'owner' || ownRole === 'owner'
  }

  private follow(target: AccessTarget) {
    this.target = target
    const organizationId = getId(getOrganization(this.store.getState())) ?? ''
    // The record reports each of its changes. Without `distinctUntilChanged`, a new name would
    // restart the streams of members and rights.
    const isPrivate$ = target.$observe().pipe(
      map(({ isPrivate }) => Boolean(isPrivate)),
      distinctUntilChanged(),
    )
    // When the record stops being private, `switchMap` ends the streams of members and rights, and
    // only `isPrivate` is delivered.
    return isPrivate$.pipe(
      switchMap((isPrivate) =>
        merge(
          of({ isPrivate }),
          isPrivate ? accessMembers$(target) : EMPTY,
          isPrivate
            ? accessRights$(this, target, organizationId).pipe(
                map((permissions) => ({ permissions })),
              )
            : EMPTY,
        ),
      ),
    )
  }

  private remove(member?: Member | null) {
    const { $roleChanges, target } = this
    if (!target || !member) return
    const params = { profile: String(member), name: String(target) }
    // The member counts as being worked on until the request ends. Success needs no further step,
    // since the live list drops the row; a failure is reported with both names.
    return this.working.during(member, setRole(target, member, null)).then(
      () => {},
      () => $roleChanges.report('default.roles.remove.error', params),
    )
  }

  /**
   * Null for somebody without a role, for an id that isn't listed, and as long as the lists have
   * not arrived.
   */
  private roleOf(memberId?: string | null) {
    const { people = [], teams = [] } = this
    return [...people, ...teams].find(({ id }) => id === memberId)?.roleId ?? null
  }
}
