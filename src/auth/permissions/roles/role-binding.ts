/*
 * Turns a stream of record ids into a stream of the role that the signed-in user has in each
 * record. An id is swapped for snapshots of the user's entry among the record's members, and each
 * snapshot for the role that its role id leads to, or for null. On the way a snapshot that is not
 * a device copy may start a refresh of the record's access list, and a cache handed in from
 * outside keeps repeats away. The static helpers turn what a screen passes in into streams.
 */
import type angular from 'angular'
import {
  distinctUntilChanged,
  EMPTY,
  type Observable,
  type ObservableInput,
  of,
  switchMap,
} from 'rxjs'
import { buildLogger } from '~/auth/logger'
import { isRecord } from '~/core-utilities/is-record'
import { observeNewOnScope } from '~/core-utilities/streams/scope-streams'
import { isRecordKey } from '~/domain/realtime'
import type { Snapshot } from '~/platform/realtime-database'
import type { Services } from '~/platform/services'
import type { AclUpdatesCache } from './acl-updates'
import { DeviceCopy } from './held-values'
import { type Role, roleIdOf } from './role'

const logger = buildLogger('services')

/** A kind of record that has members. */
export interface HasMembersDomainClass {
  readonly COLLECTION: string
  $getMembersRelationRef(
    id: string,
    userId: string,
  ): { observe(event: 'value'): Observable<Snapshot> }
}

export type Getter<Value> = ((scope: angular.IScope) => Value) | Value | null | undefined

const watch = <Value>(
  scope: angular.IScope,
  getter: Getter<Value>,
  isValue: (given: unknown) => boolean,
) => {
  // What a function returns is not put through the check; only fixed values are.
  if (typeof getter === 'function')
    return observeNewOnScope(scope, getter as (scope: angular.IScope) => Value)
  // A fixed value comes once and the stream completes. One that fails the check gives a stream
  // that completes without any value, so listeners get no null from it.
  return isValue(getter) ? of(getter as Value) : EMPTY
}

/** Follows the role that the signed-in member has in one record after another. */
export class RoleBinding {
  constructor(
    private readonly modelId$: Observable<unknown>,
    private readonly roleGetter: (roleId: string) => ObservableInput<Role>,
    private readonly domainClass: HasMembersDomainClass,
    private readonly AuthService: Pick<Services['AuthService'], 'getUserId'>,
    private readonly $domain: Pick<Services['$domain'], 'idFromRelationRef'>,
    private readonly $permissionsVersions: Pick<
      Services['$permissionsVersions'],
      'loadedPrivateData'
    >,
    private readonly aclCache: AclUpdatesCache,
  ) {}

  /**
   * User "u1" and record "p7" give "u1:p7", so two members on one device do not share an entry.
   */
  static updateAclKey(userId: string, targetId: string) {
    return `${userId}:${targetId}`
  }

  /** For legacy screens: a function is watched on the scope, a text stands for itself. */
  static legacyToObservable(scope: angular.IScope, idGetter: Getter<string>) {
    return watch(scope, idGetter, (given) => typeof given === 'string')
  }

  /** The same for whole records. */
  static legacyModelToObservable<Model extends object>(
    scope: angular.IScope,
    modelGetter: Getter<Model>,
  ) {
    return watch(scope, modelGetter, isRecord)
  }

  /** Null stands for no role. */
  role$(): Observable<Role | null> {
    // Each switchMap drops the work for the former value: once the id goes from "p1" to "p2",
    // neither the entry of "p1" nor a role still being fetched for it can come through.
    return this.modelId$.pipe(
      distinctUntilChanged(),
      switchMap((id) => (isRecordKey(id) ? this.observeRef(id) : of(null))),
      switchMap((snapshot) => this.toRole(snapshot)),
    )
  }

  /** The member's entry among the members of a record. */
  observeRef(id: string): Observable<Snapshot | null> {
    // The user is read once for each id that arrives. A later change of user does not by itself
    // restart the stream.
    const userId = this.AuthService.getUserId()
    return userId ? this.domainClass.$getMembersRelationRef(id, userId).observe('value') : of(null)
  }

  private toRole(snapshot: Snapshot | null): ObservableInput<Role | null> {
    // A membership whose isActive is false yields no id even when it names a role, so it ends in
    // null like a missing entry. An absent isActive counts as active.
    const roleId = roleIdOf(snapshot?.val())
    if (!snapshot || !roleId) return of(null)
    // The refresh is started but not waited for, so the role comes through whether or not it
    // succeeds.
    if (!(snapshot instanceof DeviceCopy)) this.renewAccess(snapshot, roleId)
    return this.roleGetter(roleId)
  }

  /** Another role, or time, may have left the member's access list in the record behind. */
  private renewAccess(snapshot: Snapshot, roleId: string) {
    const { $domain, $permissionsVersions, aclCache, domainClass } = this
    const id = $domain.idFromRelationRef(snapshot.ref())
    const key = RoleBinding.updateAclKey(this.AuthService.getUserId() ?? '', id ?? '')
    // The cache holds the role id last handled for this user and record. With "r1" stored, another
    // snapshot with "r1" stops here, while "r2" goes on.
    if (!id || aclCache.get(key) === roleId) return
    // Stored before the call starts, so snapshots that arrive while it runs do not start a second
    // one.
    aclCache.put(key, roleId)
    $permissionsVersions
      .loadedPrivateData(domainClass.COLLECTION, id)
      .catch((err) =>
        logger.warn({ err }, `The access list in ${domainClass.COLLECTION}/${id} stays as it is`),
      )
  }
}
