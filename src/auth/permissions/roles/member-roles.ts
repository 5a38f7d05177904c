/*
 * Finds the signed-in member's role in two steps: the membership entry of a record names a role
 * id, and the grants stored under that id make the Role. Both steps read through HeldValues, so
 * the device's copy can serve when the server does not answer. One way in follows the role as a
 * stream, the other answers once; they share a cache of roles for each scope's cache name, filled
 * only with what the server has confirmed.
 */
import type angular from 'angular'
import { map, type Observable, of, takeWhile } from 'rxjs'
import type { Scope } from '~/auth/permissions/scopes'
import { isRecordKey } from '~/domain/realtime'
import type { Snapshot } from '~/platform/realtime-database'
import { injectable, type Services } from '~/platform/services'
import { DeviceCopy, HeldValues } from './held-values'
import { Role, roleIdOf } from './role'
import { RoleBinding } from './role-binding'

/**
 * A device copy may be outdated and an empty value may still be filled, so neither ends the wait
 * for a role's grants nor enters the cache.
 */
const isPreliminary = (snapshot: Snapshot) => snapshot instanceof DeviceCopy || !snapshot.exists()

/**
 * The signed-in member's roles, in any record that has members. What a role allows is read once in a
 * page's life; who has which role is followed.
 */
export class MemberRoles {
  private readonly held: HeldValues

  constructor(
    private readonly AuthService: Pick<Services['AuthService'], 'getUserId'>,
    private readonly $domain: Services['$domain'],
    private readonly $permissionsVersions: Services['$permissionsVersions'],
    private readonly database: Services['FirebaseUtil'],
    caches: Services['$persistentCacheFactory'],
    connection: Services['FirebaseConnectionService'],
    private readonly $cacheFactory: angular.ICacheFactoryService,
  ) {
    this.held = new HeldValues(caches, connection)
  }

  /** Their role in one record, as long as somebody listens. */
  follow(scope: Scope, id: string): Observable<Role | null> {
    // Hands RoleBinding the membership by way of HeldValues, so a copy on the device comes first
    // and the server's value after it.
    const members = {
      COLLECTION: scope.collection,
      $getMembersRelationRef: (...entry: [string, string]) => ({
        observe: () => this.held.observe(this.membership(scope, ...entry)),
      }),
    }
    return new RoleBinding(
      of(id),
      (roleId) => this.followRole(scope, roleId),
      members,
      this.AuthService,
      this.$domain,
      this.$permissionsVersions,
      scope.aclCache,
    ).role$()
  }

  /** Their role as it is now. */
  async find(scope: Scope, id: string): Promise<Role | null> {
    const userId = this.AuthService.getUserId()
    // Without a user, or with an id that cannot be a key, no path is built and nothing is read.
    if (!userId || !isRecordKey(id)) return null
    const membership = await this.held.read(this.membership(scope, id, userId))
    const roleId = roleIdOf(membership?.val())
    return roleId ? this.retrieve(scope, roleId) : null
  }

  /** What a role allows in the records of a scope. */
  async retrieve(scope: Scope, roleId: string): Promise<Role> {
    const known = this.cacheOf(scope).get<Role>(roleId)
    // When no grants arrive in time this still gives a Role, built from nothing. It is not cached,
    // so the next call reads again.
    return known ?? this.toRole(scope, roleId, await this.held.read(this.grants(scope, roleId)))
  }

  private followRole(scope: Scope, roleId: string) {
    const known = this.cacheOf(scope).get<Role>(roleId)
    if (known) return of(known)
    // The true lets the final value through too: a device copy followed by the server's grants
    // gives two roles, then the stream ends. Later changes to the grants are not followed.
    return this.held.observe(this.grants(scope, roleId)).pipe(
      takeWhile(isPreliminary, true),
      map((snapshot) => this.toRole(scope, roleId, snapshot)),
    )
  }

  private toRole(scope: Scope, roleId: string, snapshot: Snapshot | null) {
    const role = new Role(snapshot?.val())
    // Nothing here removes an entry, so a preliminary role put in the cache would hold for the
    // rest of the page's life.
    if (snapshot && !isPreliminary(snapshot)) this.cacheOf(scope).put(roleId, role)
    return role
  }

  private cacheOf({ rolesCacheName }: Scope) {
    // $cacheFactory throws when a name is created twice, so an existing cache is looked up first.
    return this.$cacheFactory.get(rolesCacheName) ?? this.$cacheFactory(rolesCacheName)
  }

  private membership({ collection }: Scope, id: string, userId: string) {
    return this.database.firebaseRef(`${collection}-meta`, id, 'links/members', userId)
  }

  private grants({ rolesPath }: Scope, roleId: string) {
    return this.database.firebaseRef(rolesPath, roleId, 'links/permissions')
  }
}

/**
 * The names must stand in the order of the constructor's parameters, as the services are spread
 * into it.
 */
export const buildMemberRoles = injectable(
  [
    'AuthService',
    '$domain',
    '$permissionsVersions',
    'FirebaseUtil',
    '$persistentCacheFactory',
    'FirebaseConnectionService',
    '$cacheFactory',
  ],
  (...services) => new MemberRoles(...services),
)

declare module '~/platform/services' {
  interface Services {
    $$memberRoles: MemberRoles
  }
}
