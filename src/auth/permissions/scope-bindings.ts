/*
 * Connects the permission streams to AngularJS screens that keep their state on a view model. Each
 * bind method picks or builds a stream of role data, puts the initial state on the view model, and
 * then copies a new state onto it whenever role data arrives. The plain bindings are the last step
 * alone: given a scope, a view model and actions, they return the function that takes role data.
 */
import type angular from 'angular'
import { type Observable, of, type Subscription, switchMap, takeUntil } from 'rxjs'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import type { PermissionState } from './permission-state'
import type { RoleData } from './role-data'
import type { RecordWithRights } from './role-data-streams'
import { type Getter, RoleBinding } from './roles/role-binding'
import type { ViewActions } from './rules'

/**
 * An AngularJS scope, not the Scope of the permission rules. Record below likewise hides
 * TypeScript's built-in type of that name in this file.
 */
type Scope = angular.IScope
type Streams = Services['rxPermissionsService']
type Record = RecordWithRights & object

const bindState =
  (toState: (actions: ViewActions) => (roleData: RoleData) => PermissionState) =>
  (scope: Scope, vm: object, actions: ViewActions) => {
    // Built once for each binding. The actions object is kept, not copied.
    const build = toState(actions)
    // Role data can arrive outside a digest, so the change is queued for one. Object.assign
    // overwrites only the keys of the new state and leaves the screen's other fields alone.
    return (roleData: RoleData) =>
      void scope.$applyAsync(() => void Object.assign(vm, build(roleData)))
  }

/**
 * Keep a legacy screen's view model up to date with what its member may do. Those whose names begin
 * with "bind" follow the present records until the scope ends; the others give what a screen needs to
 * follow role data of its own choice.
 */
export function buildScopeBindings(streams: Streams, loadTask: (id: string) => Promise<object>) {
  const orgBinding = bindState(streams.orgState)
  const projectBinding = bindState(streams.projectState)
  const taskBinding = bindState(streams.taskState)
  const assetTaskBinding = bindState(streams.assetTaskState)

  const follow = (
    scope: Scope,
    vm: object,
    roleData$: Observable<RoleData>,
    update: (roleData: RoleData) => void,
  ): Subscription => {
    // Set before subscribing, so the screen has a defined state until the first role data arrives.
    // Any permission state already on the view model is overwritten.
    Object.assign(vm, streams.initialState())
    return roleData$
      .pipe(takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)))
      .subscribe(update)
  }

  return {
    orgBinding,
    projectBinding,
    taskBinding,
    assetTaskBinding,

    /** Given an organization or its link, it stays with that one. */
    bindOrg(scope: Scope, vm: object, actions: ViewActions, organization?: object) {
      // The choice is made once, at the call. An organization given here is a stream of one value,
      // while without one the binding moves along with the current organization.
      const roleData$ = organization
        ? streams.buildUserOrgRoleData$(of(organization))
        : streams.userOrgRoleData$
      return follow(scope, vm, roleData$, orgBinding(scope, vm, actions))
    },

    bindProject: (scope: Scope, vm: object, actions: ViewActions) =>
      follow(scope, vm, streams.userProjectRoleData$, projectBinding(scope, vm, actions)),

    bindTask(scope: Scope, vm: object, actions: ViewActions, taskGetter: Getter<Record>) {
      // A getter function is watched, so the binding follows the screen from task to task. A
      // record passed directly stays the only one.
      const task$ = RoleBinding.legacyModelToObservable(scope, taskGetter)
      const roleData$ = streams.buildUserTaskRoleData$(task$)
      return follow(scope, vm, roleData$, taskBinding(scope, vm, actions))
    },

    bindAssetTask(
      scope: Scope,
      vm: object,
      actions: ViewActions,
      assetTaskGetter: Getter<Record>,
      _assetTaskIdGetter?: unknown,
      parentTaskIdGetter?: Getter<string>,
    ) {
      const assetTask$ = RoleBinding.legacyModelToObservable(scope, assetTaskGetter)
      // Each new id loads its task, and switchMap ignores the result of a load that a newer id has
      // overtaken. A load that fails ends the stream with an error.
      const parentTask$ =
        parentTaskIdGetter &&
        RoleBinding.legacyToObservable(scope, parentTaskIdGetter).pipe(switchMap(loadTask))
      // With no getter for the parent there is no stream either, and null tells the service to use
      // its fixed part for the template's task.
      const roleData$ = streams.buildUserAssetTaskRoleData$(assetTask$, parentTask$ || null)
      return follow(scope, vm, roleData$, assetTaskBinding(scope, vm, actions))
    },
  }
}
