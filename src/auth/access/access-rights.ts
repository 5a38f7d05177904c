/*
 * Works out, live, whether the signed-in member may change who has access to a private record. The
 * organization is asked first: its admin permission settles the matter. Otherwise the member's
 * role in the record itself decides, through the stream and the rule that fit the kind of record.
 */
import { map, type Observable, of, switchMap } from 'rxjs'
import type { Services } from '~/platform/services'
import { PROJECT_COLLECTION } from '~/projects/names'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import type { AccessTarget } from './access-members'

export interface AccessRights {
  canEditAccess: boolean
  /** Whether they may by their role in the organization, whatever the private record says. */
  isAdmin: boolean
}

/**
 * By the collection of the record. `undefined` in the type makes callers deal with collections
 * that have no entry.
 */
const PERMISSIONS: Record<string, string | undefined> = {
  [PROJECT_COLLECTION]: 'project_access_edit',
  [TASK_COLLECTION]: 'task_access_edit',
  [ASSET_TASK_COLLECTION]: 'asset_task_access_edit',
}

type Streams = Services['rxPermissionsService']

/** Follows whether the member's role in a private record grants a permission. */
function watchPermission(streams: Streams, target: AccessTarget, permission: string) {
  // The role streams take a stream of records, so the single record is wrapped in one.
  const target$ = of(target)
  // Applies the rule anew to each role that arrives, so a changed role changes the answer.
  const grants = (roleData$: Streams['userOrgRoleData$'], rule: Streams['hasOrgPermission']) =>
    roleData$.pipe(map((roleData) => rule(roleData, permission)))
  switch (target.$class.COLLECTION) {
    case PROJECT_COLLECTION:
      return grants(streams.buildUserProjectRoleData$(target$), streams.hasProjectPermission)
    case TASK_COLLECTION:
      return grants(streams.buildUserTaskRoleData$(target$), streams.hasTaskPermission)
    // Stands for tasks of assets: `accessRights$` turns away a collection without an entry in
    // `PERMISSIONS` before it gets here.
    default:
      return grants(streams.buildUserAssetTaskRoleData$(target$), streams.hasAssetTaskPermission)
  }
}

/** What the signed-in member may do about the access to a private record. */
export function accessRights$(
  { $permissions, rxPermissionsService }: Pick<Services, '$permissions' | 'rxPermissionsService'>,
  target: AccessTarget,
  organizationId: string,
): Observable<AccessRights> {
  const permission = PERMISSIONS[target.$class.COLLECTION]
  // An unknown kind of record grants nothing, and no permission is watched for it.
  if (!permission) return of({ canEditAccess: false, isAdmin: false })
  // For a project this asks for 'project_access_edit_admin' in the organization, and only on a
  // refusal for 'project_access_edit' in the project. When the first answer changes, `switchMap`
  // drops the watch on the role.
  return $permissions
    .watchOrganizationPermission(organizationId, `${permission}_admin`)
    .pipe(
      switchMap((isAdmin) =>
        isAdmin
          ? of({ canEditAccess: true, isAdmin })
          : watchPermission(rxPermissionsService, target, permission).pipe(
              map((canEditAccess) => ({ canEditAccess, isAdmin })),
            ),
      ),
    )
}
