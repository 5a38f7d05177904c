import type { Store } from '../data/store'
import { isBranch } from '../data/value'
import type { Context } from './feature'
import { linkIn } from './links'

interface KnownRoles {
  version: number
  roles: Map<string, string | null>
}

/** Long lists ask for each record again, so answers are kept until anything is written. */
const known = new WeakMap<Store, KnownRoles>()

/** The role that a user has somewhere; none without a membership in force. */
export function roleIn(store: Store, collection: string, id: string, uid: string) {
  let memory = known.get(store)
  if (memory?.version !== store.version) {
    memory = { version: store.version, roles: new Map() }
    known.set(store, memory)
  }
  const place = `${collection}-meta/${id}/links/members/${uid}`
  let role = memory.roles.get(place)
  if (role === undefined) {
    const membership = uid ? store.read(place) : null
    const isInForce = isBranch(membership) && membership.isActive !== false
    role = (isInForce && linkIn(membership, 'role')?.id) || null
    memory.roles.set(place, role)
  }
  return role
}

const grants = (store: Store, scope: string, role: string | null, permission: string) =>
  role !== null &&
  store.read(`_roles${scope}-meta/${role}/links/permissions/${permission}`) === true

export const isMember = ({ store, uid }: Context, orgId: string) =>
  roleIn(store, 'organizations', orgId, uid) !== null

export const mayInOrg = ({ store, uid }: Context, orgId: string, permission: string) =>
  grants(store, '', roleIn(store, 'organizations', orgId, uid), permission)

/** In a private project only the project's own roles count. */
export function mayInProject(context: Context, projectId: string, permission: string) {
  const { store, uid } = context
  const project = store.read(`projects/${projectId}`)
  if (!isBranch(project)) return false
  if (project.isPrivate)
    return grants(store, '-projects', roleIn(store, 'projects', projectId, uid), permission)
  return mayInOrg(context, orgOf(project), permission)
}

/** The id of the organization that a record belongs to. */
export function orgOf(record: unknown) {
  const organization = isBranch(record) ? record.organization : undefined
  return isBranch(organization) ? String(organization.id) : ''
}

const LOCKED = new Set<unknown>(['complete', 'cancelled'])

/** Changing what is finished takes a right of its own. */
export const lockable = (permission: string, ...records: unknown[]) =>
  records.some((record) => isBranch(record) && LOCKED.has(record.status))
    ? `${permission}_locked`
    : permission
