/*
 * Turns a member's role data into streams of permission state for components. Streams can be made
 * as soon as the module loads, because the permission service is looked up only on subscription;
 * by then injectPermissions must have supplied the injector.
 */
import { defer, map, type Observable, startWith } from 'rxjs'
import { buildInjector } from '~/core-utilities/injector'
import type { Services } from '~/platform/services'
import { initialState, type PermissionState } from './permission-state'
import type { RoleData } from './role-data'
import type { ViewActions } from './rules'

const services = {} as Pick<Services, '$injector'>

export const injectPermissions = buildInjector(services, ['$injector'])

export const getPermissionStreams = () => services.$injector.get('rxPermissionsService')

type Actions<Action extends string> =
  | ViewActions<Action>
  /** For permissions whose names depend on what is locked. */
  | ((roleData: RoleData) => ViewActions<Action>)

const watch =
  (
    roleData$: 'userOrgRoleData$' | 'userProjectRoleData$' | 'userAssetProjectRoleData$',
    state: 'orgState' | 'projectState',
  ) =>
  <Action extends string>(actions: Actions<Action>): Observable<PermissionState<Action>> =>
    defer(() => {
      // Runs for each subscriber. Fixed actions are wrapped in a function, so both forms are
      // worked out anew from every role data value.
      const streams = getPermissionStreams()
      const toActions = typeof actions === 'function' ? actions : () => actions
      return streams[roleData$].pipe(
        map((roleData) => streams[state](toActions(roleData))(roleData)),
        startWith(initialState()),
      )
    })

// For components that a stream supplies: what the member may do; nothing until it is known.

export const organizationPermissions$ = watch('userOrgRoleData$', 'orgState')
/**
 * Projects and asset projects share the projectState rules and differ in the role data they watch.
 */
export const projectPermissions$ = watch('userProjectRoleData$', 'projectState')
export const assetProjectPermissions$ = watch('userAssetProjectRoleData$', 'projectState')
