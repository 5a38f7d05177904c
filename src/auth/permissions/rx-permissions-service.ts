/*
 * Gives screens streams of role data and the functions that turn such data into permission states.
 * Three shared streams follow the current records in the store, each built on the one before:
 * organization, then project, then the project as seen from the current asset. The build methods
 * add the part of a record that the caller chooses to one of these, except for an organization,
 * which stands alone. A screen pipes the role data through a state function with its own actions
 * to learn what is allowed.
 */
import { distinctUntilChanged, filter, map, type Observable, of, shareReplay } from 'rxjs'
import { type ChosenName, isAwaited } from '~/app/model/choices'
import { getAssetProject, getOrganization, getProject } from '~/app/model/selectors'
import { injectable } from '~/platform/services'
import { isCompletableLocked } from '~/projects/locks'
import type { RootState } from '~/state/root-state'
import type { StoreService } from '~/state/store/store-service'
import { buildState, initialState } from './permission-state'
import { assetProjectRoleData, NOT_KNOWN, type RoleData, taskRoleData } from './role-data'
import { combineRoleData, type Records, recordRoleData$, standing$ } from './role-data-streams'
import type { MemberRoles } from './roles/member-roles'
import {
  calculatePermissions,
  hasAssetTaskPermission,
  hasOrgPermission,
  hasProjectPermission,
  hasTaskPermission,
  type ViewActions,
} from './rules'
import { SCOPES, type Scope } from './scopes'

const { organization, project, task, assetTask } = SCOPES

/**
 * Late listeners get the latest role data at once, and all of them share one set of subscriptions.
 * When the last one leaves, the source is released and the kept value goes with it, so the next
 * listener starts afresh.
 */
const share = (roleData$: Observable<RoleData>) =>
  roleData$.pipe(shareReplay({ bufferSize: 1, refCount: true }))

/**
 * Takes the actions first and the role data last, so that the result can be handed straight to map
 * on a stream of role data.
 */
const stateOf =
  (scope: Scope) =>
  <Action extends string>(actions: ViewActions<Action>) =>
  (roleData: RoleData) =>
    buildState(scope, actions, roleData)

/** For screens whose permissions depend on what is locked. */
const stateFnOf =
  (scope: Scope) =>
  <Action extends string>(toActions: (roleData: RoleData) => ViewActions<Action>) =>
  (roleData: RoleData) =>
    buildState(scope, toActions(roleData), roleData)

/**
 * Takes everything in one call, for callers that already hold the role data.
 */
const stateNowOf =
  (scope: Scope) =>
  <Action extends string>(roleData: RoleData, actions: ViewActions<Action>) =>
    buildState(scope, actions, roleData)

/** Tells screens, for as long as they listen, what the signed-in member may do with what they show. */
export class RxPermissionsService {
  /**
   * The plain rules, offered here so that callers who are given the service need no import of
   * their own.
   */
  readonly hasOrgPermission = hasOrgPermission
  readonly hasProjectPermission = hasProjectPermission
  readonly hasTaskPermission = hasTaskPermission
  readonly hasAssetTaskPermission = hasAssetTaskPermission
  readonly calculatePermissions = calculatePermissions

  readonly initialState = initialState
  readonly orgState = stateOf(organization)
  readonly projectState = stateOf(project)
  readonly projectStateFn = stateFnOf(project)
  readonly buildTaskState = stateNowOf(task)
  readonly taskState = stateOf(task)
  readonly taskStateFn = stateFnOf(task)
  readonly buildAssetTaskState = stateNowOf(assetTask)
  readonly assetTaskState = stateOf(assetTask)
  readonly assetTaskStateFn = stateFnOf(assetTask)

  /** Of the current organization, project and asset in the project. */
  readonly userOrgRoleData$: Observable<RoleData>
  /**
   * Starts from the organization's role data, because a project that is not private is decided by
   * the organization's role.
   */
  readonly userProjectRoleData$: Observable<RoleData>
  readonly userAssetProjectRoleData$: Observable<RoleData>

  /**
   * The order of the three assignments matters: the project's stream takes in the organization's,
   * and the asset's takes in the project's, so each must exist before the next is built.
   */
  constructor(
    private readonly roles: MemberRoles,
    { state$ }: Pick<StoreService, 'state$'>,
  ) {
    // While a choice is awaited its states are held back, so the record before it is not read as
    // the chosen one. After that, only a change in the selected value passes, not each change of
    // the store.
    const current = <Value>(name: ChosenName, select: (state: RootState) => Value) =>
      state$.pipe(
        filter((state) => !isAwaited(state, name)),
        map(select),
        distinctUntilChanged(),
      )
    /** The former record's rights do not count for the one that was chosen. */
    const awaited$ = (name: ChosenName) =>
      state$.pipe(
        map((state) => isAwaited(state, name)),
        distinctUntilChanged(),
        map((isStillAwaited): RoleData => (isStillAwaited ? NOT_KNOWN : {})),
      )

    this.userOrgRoleData$ = share(
      combineRoleData(
        'userOrgRoleData$',
        recordRoleData$(roles, organization, current('organization', getOrganization)),
        awaited$('organization'),
      ),
    )
    this.userProjectRoleData$ = share(
      combineRoleData(
        'userProjectRoleData$',
        this.userOrgRoleData$,
        recordRoleData$(roles, project, current('project', getProject)),
        awaited$('project'),
      ),
    )
    // An asset brings no role and no privacy here, hence null and false. It adds only whether it
    // is locked, and with no standing to read that counts as unlocked.
    this.userAssetProjectRoleData$ = share(
      combineRoleData(
        'buildUserAssetProjectRoleData$',
        this.userProjectRoleData$,
        standing$(current('asset', getAssetProject), isCompletableLocked).pipe(
          map((standing) => assetProjectRoleData(null, false, standing?.isLocked ?? false)),
        ),
        awaited$('asset'),
      ),
    )
  }

  /**
   * The four lookups differ only in the scope they name. A role id has to go to the lookup for its
   * own kind of record, as each scope has its own path and cache of roles.
   */
  retrieveRole(roleId: string) {
    return this.roles.retrieve(organization, roleId)
  }

  retrieveProjectRole(roleId: string) {
    return this.roles.retrieve(project, roleId)
  }

  retrieveTaskRole(roleId: string) {
    return this.roles.retrieve(task, roleId)
  }

  retrieveAssetTaskRole(roleId: string) {
    return this.roles.retrieve(assetTask, roleId)
  }

  /** Of an organization that need not be the current one. */
  buildUserOrgRoleData$(organization$: Records) {
    // Takes nothing from the store's current organization, neither its role nor whether a choice
    // is awaited.
    return combineRoleData(
      'userOrgRoleData$',
      recordRoleData$(this.roles, organization, organization$),
    )
  }

  /** Of a project in the current organization. */
  buildUserProjectRoleData$(project$: Records) {
    // Uses the shared organization data, so a project of another organization would be judged by
    // the wrong role wherever it is not private.
    return combineRoleData(
      'userProjectRoleData$',
      this.userOrgRoleData$,
      recordRoleData$(this.roles, project, project$),
    )
  }

  /** Of a task in the current project. */
  buildUserTaskRoleData$(task$: Records) {
    return combineRoleData(
      'userTaskRoleData$',
      this.userProjectRoleData$,
      recordRoleData$(this.roles, task, task$),
    )
  }

  /** Of a task of the current asset, and of the template's task that it was made from. */
  buildUserAssetTaskRoleData$(assetTask$: Records, parentTask$?: Records | null) {
    // The template's task and the asset's own are separate parts, because the rule looks at the
    // privacy of the first before that of the second. Without a parent, a fixed part with no role,
    // not private and not locked, stands in for it.
    return combineRoleData(
      'userAssetTaskRoleData$',
      this.userAssetProjectRoleData$,
      parentTask$
        ? recordRoleData$(this.roles, task, parentTask$)
        : of(taskRoleData(null, false, false)),
      recordRoleData$(this.roles, assetTask, assetTask$),
    )
  }
}

/**
 * The names in the list are matched by position to the arguments of the function below.
 */
export const buildRxPermissionsService = injectable(
  ['$$memberRoles', '$ngRedux'],
  (roles, store) => new RxPermissionsService(roles, store),
)

/**
 * Adds the service to the shared registry of types, which is how other code can look it up as
 * Services['rxPermissionsService'].
 */
declare module '~/platform/services' {
  interface Services {
    rxPermissionsService: RxPermissionsService
  }
}
