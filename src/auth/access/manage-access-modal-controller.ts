import type angular from 'angular'
import { distinctUntilChanged, EMPTY, map, merge, of, switchMap } from 'rxjs'
import { getOrganization, getOrgProfile } from '~/app/model/selectors'
import { DEFAULT_ROLES, type DefaultRole } from '~/auth/default-roles'
import { type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { getId } from '~/core-utilities/links'
import { blockPromise } from '~/core-utilities/misc'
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

interface Addition {
  target?: Member | null
  role: DefaultRole
}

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
    'targetDomain',
  ]

  readonly faceOf = faceOf
  readonly groups = GROUPS
  readonly roles = DEFAULT_ROLES.toList()
  /** Empty until it is known. */
  isPrivate?: boolean
  loadingMode?: LoadingMode
  permissions: AccessRights = { canEditAccess: false, isAdmin: false }
  teams?: AccessMember[]
  people?: AccessMember[]
  toAdd: Addition = { role: 'user' }
  /** The roles that are on their way to the server, by the ids of who gets them. */
  changes: Record<string, string | undefined> = {}
  /** A call while an earlier one still runs does nothing. */
  readonly removeMember = blockPromise((member?: Member) => this.remove(member))
  private target?: AccessTarget
  private isAdding = false

  constructor(
    $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly store: Services['$ngRedux'],
    readonly $permissions: Services['$permissions'],
    readonly rxPermissionsService: Services['rxPermissionsService'],
    private readonly $roleChanges: Services['$roleChanges'],
    private readonly selectors: Services['selectorsService'],
    connection: Pick<Services['FirebaseConnectionService'], 'online$'>,
    targetDomain: unknown,
  ) {
    Object.assign($scope, { manageAccess: this })
    const state$ = loadTarget(connection, targetDomain).pipe(
      switchMap((target) => (target ? this.follow(target) : of({ loadingMode: NO_DATA }))),
    )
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
    return this.selectors
      .selectPersonnelRedux({
        selected: target && { id: target.$id },
        exclusions: { nonUsers: true },
      })
      .then(loadMember)
      .then(
        (member) => {
          this.toAdd.target = member
        },
        () => {
          // Closed without a choice: the former one stays.
        },
      )
  }

  showAddButton() {
    return Boolean(this.toAdd.target) && !this.isAdding
  }

  /** What the server refuses stays picked, to be tried again. */
  addMember() {
    const { target: member, role } = this.toAdd
    if (!this.target || !member || !role) return
    this.isAdding = true
    return setRole(this.target, member, role)
      .then(
        () => this.reset(),
        () => {},
      )
      .finally(() => {
        this.isAdding = false
      })
  }

  reset() {
    this.toAdd = { role: 'user' }
  }

  /** Asks first. The member is shown with the old role until the server has taken the new one. */
  promptUpdate = (member?: Member | null, roleId?: string | null) => {
    const { $roleChanges, changes, target } = this
    if (!target || !member || !roleId) return
    const { $id } = member
    const [profile, name, role] = [String(member), String(target), $roleChanges.labelOf(roleId)]
    return $roleChanges.confirm(profile, roleId).then((isConfirmed) => {
      if (!isConfirmed) return
      changes[$id] = roleId
      return setRole(target, member, roleId)
        .then(
          () => {},
          () => $roleChanges.report('default.roles.change.error', { profile, name, role }),
        )
        .finally(() => {
          delete changes[$id]
        })
    })
  }

  canEdit({ id, member }: AccessMember) {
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
    if (profileId && profileId === ownId && ownRole === 'owner') return false
    if (!canEditAccess || isAdmin) return canEditAccess
    if (!ownRole || !role) return false
    return role !== 'owner' || ownRole === 'owner'
  }

  private follow(target: AccessTarget) {
    this.target = target
    const organizationId = getId(getOrganization(this.store.getState())) ?? ''
    const isPrivate$ = target.$observe().pipe(
      map(({ isPrivate }) => Boolean(isPrivate)),
      distinctUntilChanged(),
    )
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

  private remove(member?: Member) {
    const { $roleChanges, target } = this
    if (!target || !member) return
    const params = { profile: String(member), name: String(target) }
    return setRole(target, member, null).then(
      () => {},
      () => $roleChanges.report('default.roles.remove.error', params),
    )
  }

  private roleOf(profileId?: string | null) {
    return this.people?.find(({ id }) => id === profileId)?.roleId ?? null
  }
}
