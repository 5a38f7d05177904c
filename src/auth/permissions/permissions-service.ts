/*
 * Answers questions about rights for the AngularJS layer. One-time answers load the record through
 * RoleDataFinder, gather the role data from the records above it and put them to the scope's rule;
 * they come back as $q promises, so that a digest follows them. Lasting answers come from the
 * streams service instead. The two meet in the watch for organizations, which begins with a
 * one-time answer and goes on with a stream.
 */
import { distinctUntilChanged, from, map, of, startWith, switchMap } from 'rxjs'
import { injectable } from '~/platform/services'
import { findAssetTaskTarget, findProjectTarget, findTaskTarget } from './permission-targets'
import type { RoleData } from './role-data'
import { RoleDataFinder } from './role-data-finder'
import { calculatePermissions, type ViewActions } from './rules'
import { buildScopeBindings } from './scope-bindings'
import { SCOPES, type Scope } from './scopes'
import { getTasksPermission, permissionPrefix } from './task-permission-names'

const { organization, project, task, assetTask } = SCOPES

/**
 * What the legacy layer asks about rights. Checks and flag maps answer once, for any record; bindings
 * keep a screen up to date with the current ones.
 */
export const buildPermissionsService = injectable(
  ['$q', '$domain', '$$memberRoles', 'rxPermissionsService'],
  ($q, $domain, roles, streams) => {
    const finder = new RoleDataFinder(roles, $domain)

    // The second argument of then catches only a failed search, such as an id without a record. An
    // error thrown by the rule itself still rejects.
    const check =
      ({ rule }: Scope, find: (id: string) => Promise<RoleData>) =>
      (id: string, permission: string) =>
        $q.resolve(
          find(id).then(
            (roleData) => rule(roleData, permission),
            // Whoever may not even read the record may do nothing with it.
            () => false,
          ),
        )

    const checkOrganization = check(organization, (id) => finder.ofOrganization(id))

    // Unlike a check, this passes a failed search on to the caller, who gets a rejection and not a
    // map of false flags. The finder leaves locks out, so actions that look at them see none here.
    const calculate = async <Action extends string>(
      { rule }: Scope,
      actions: ViewActions<Action>,
      finding: Promise<RoleData>,
    ) => {
      const roleData = await finding
      return { roleData, permissions: calculatePermissions(actions, roleData, rule) }
    }

    // A public task in a private project leads to the project; if the project is public too, to
    // its organization. A missing link on the way rejects.
    const findTarget = (scope: Scope, find: (record: object) => Promise<object>) => ({
      byId: (id: string) => $q.resolve(finder.load(scope, id).then(find)),
      of: (record: object) => $q.resolve(find(record)),
    })
    const projectTarget = findTarget(project, findProjectTarget)
    const taskTarget = findTarget(task, findTaskTarget)
    const assetTaskTarget = findTarget(assetTask, findAssetTaskTarget)

    return {
      getTargetForProjectId: projectTarget.byId,
      getTargetForProject: projectTarget.of,
      getTargetForTaskId: taskTarget.byId,
      getTargetForTask: taskTarget.of,
      getTargetForAssetTaskId: assetTaskTarget.byId,
      getTargetForAssetTask: assetTaskTarget.of,

      checkOrganizationPermission: checkOrganization,
      checkProjectPermission: check(project, (id) => finder.ofProject(id)),
      checkTaskPermission: check(task, (id) => finder.ofTask(id)),
      checkAssetTaskPermission: check(assetTask, (id) => finder.ofAssetTask(id)),

      /** Whether they may, as soon as that is known, and again whenever it changes. */
      watchOrganizationPermission: (id: string, permission: string) =>
        from(checkOrganization(id, permission)).pipe(
          switchMap((isAllowed) => {
            // Built only once the check has answered. After a true, the answers true, true, false
            // reach the listener as true, false; after a false, nothing is sent until the stream
            // speaks.
            const later$ = streams
              .buildUserOrgRoleData$(of<object>({ id }))
              .pipe(map((roleData) => organization.rule(roleData, permission)))
            // A right that was not found may lack no more than the server's answer.
            return isAllowed ? later$.pipe(startWith(true)) : later$
          }),
          distinctUntilChanged(),
        ),

      getForOrg: <Action extends string>(actions: ViewActions<Action>, id: string) =>
        $q.resolve(calculate(organization, actions, finder.ofOrganization(id))),
      getForProject: <Action extends string>(actions: ViewActions<Action>, id: string) =>
        $q.resolve(calculate(project, actions, finder.ofProject(id))),
      // The id comes third here, not second as for organizations and projects, and the role data
      // are found by it alone.
      getForTask: <Action extends string>(
        actions: ViewActions<Action>,
        _task: unknown,
        id: string,
      ) => $q.resolve(calculate(task, actions, finder.ofTask(id))),
      getForAssetTask: <Action extends string>(
        actions: ViewActions<Action>,
        _assetTask: unknown,
        id: string,
      ) => $q.resolve(calculate(assetTask, actions, finder.ofAssetTask(id))),

      permissionPrefix,
      getTasksPermission,

      ...buildScopeBindings(streams, (id) => finder.load(task, id)),

      retrieveRole: (roleId: string) => $q.resolve(streams.retrieveRole(roleId)),
      retrieveProjectRole: (roleId: string) => $q.resolve(streams.retrieveProjectRole(roleId)),
      retrieveTaskRole: (roleId: string) => $q.resolve(streams.retrieveTaskRole(roleId)),
      retrieveAssetTaskRole: (roleId: string) => $q.resolve(streams.retrieveAssetTaskRole(roleId)),
    }
  },
)

/**
 * Taken from what the factory returns, so a method added there is typed for callers as well.
 */
type Operations = ReturnType<typeof buildPermissionsService>

/**
 * This has to be an interface, since a type alias cannot merge with the declaration in the other
 * module.
 */
declare module '~/core-utilities/permissions' {
  interface PermissionsService extends Operations {}
}
