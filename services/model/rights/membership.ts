import type { Store } from '../../data/store'
import { isBranch } from '../../data/value'
import type { Context, Link } from '../feature'
import { inOrg, keysIn, linkIn, linkTo, listPath } from '../links'
import { untilNextWrite } from './memory'
import { isRole, type Role } from './role-table'

const rolesOf = untilNextWrite<Role | null>()

/** The role that a user has in an organization or private record; none without a membership in force. */
export function roleIn(store: Store, target: Link, uid: string): Role | null {
  return rolesOf(store, `${listPath(target, 'members')}/${uid}`, (place) => {
    const membership = uid ? store.read(place) : null
    if (!isBranch(membership) || membership.isActive === false) return null
    const role = linkIn(membership, 'role')?.id
    return isRole(role) ? role : null
  })
}

const endPath = ({ collection, id }: Link, uid: string) => `${collection}-meta/${id}/left/${uid}`

/** Takes a user out of an organization or private record, and notes when: their work until then counts. */
export const endMembership = (target: Link, uid: string) =>
  [
    [`${listPath(target, 'members')}/${uid}`, null],
    [endPath(target, uid), Date.now()],
  ] as const

/** The moment up to which a user was a member; infinite while they are, null if they never were. */
export function membershipEnd(store: Store, target: Link, uid: string) {
  if (roleIn(store, target, uid) !== null) return Number.POSITIVE_INFINITY
  const end = store.read(endPath(target, uid))
  return typeof end === 'number' ? end : null
}

export const isMember = ({ store, uid }: Context, orgId: string) =>
  roleIn(store, inOrg(orgId), uid) !== null

export const membersOf = (store: Store, target: Link) =>
  keysIn(store.read(listPath(target, 'members')))

/** The person that stands for a user within one organization. */
export function profileIn(store: Store, orgId: string, uid: string) {
  const aliases = store.read(listPath(linkTo('personnel', uid), 'aliases'))
  return Object.entries(isBranch(aliases) ? aliases : {}).find(([, owner]) => owner === orgId)?.[0]
}
