import type { Store } from '../../data/store'
import { isBranch } from '../../data/value'
import type { Asker, Link } from '../feature'
import { inOrg, keysIn, linkIn, linkTo, listPath } from '../links'
import { untilNextWrite } from './memory'
import { isRole, type Role } from './role-table'

export const MEMBERS = 'members'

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

/** Notes when a user lost what they were in: their work until then counts. */
export const noteEnd = (store: Store, target: Link, uid: string) =>
  store.write([[endPath(target, uid), Date.now()]])

/** The moment at which a user last lost a membership, whether or not they are back; null if never. */
export function lastEnd(store: Store, target: Link, uid: string) {
  const end = store.read(endPath(target, uid))
  return typeof end === 'number' ? end : null
}

export const isMember = ({ store, uid }: Asker, orgId: string) =>
  roleIn(store, inOrg(orgId), uid) !== null

export const membersOf = (store: Store, target: Link) =>
  keysIn(store.read(listPath(target, 'members')))

/** The person that stands for a user within one organization. */
export function profileIn(store: Store, orgId: string, uid: string) {
  const aliases = store.read(listPath(linkTo('personnel', uid), 'aliases'))
  return Object.entries(isBranch(aliases) ? aliases : {}).find(([, owner]) => owner === orgId)?.[0]
}
