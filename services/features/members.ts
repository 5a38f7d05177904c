/*
 * Keeps who belongs to an organization and in which role. A membership is an entry in the
 * organization's members list under the user's id, while a separate personnel record, tied to the
 * user by aliasFor, is their profile there. Joining writes both in one go. Changing a role or
 * ending a membership first checks the caller's permission, then the change itself against the
 * roles held now, and only then writes.
 */
import { pushId } from '../data/push-id'
import type { Store } from '../data/store'
import {
  assertRoleChange,
  type Context,
  demandPermission,
  type Feature,
  inOrg,
  invalid,
  isBranch,
  isStronger,
  linkTo,
  listPath,
  membersOf,
  profileIn,
  type Role,
  readId,
  readRole,
  roleIn,
} from '../model'
import { randomColor } from './shared/fields'

const MANAGES_ACCESS = 'organization_access_edit'

/**
 * Makes a user a member. A contact that they were invited as becomes their profile, unless it is
 * somebody's by now. Who is a member already never loses by it.
 */
export function addMember(store: Store, orgId: string, uid: string, role: Role, contact?: string) {
  const now = Date.now()
  // Null for a newcomer. A role held already gives way only to a stronger one, so an owner who
  // joins again as a user stays owner.
  const present = roleIn(store, inOrg(orgId), uid)
  const isFree = contact && store.read(`personnel/${contact}/aliasFor`) === null
  // A profile that the user already has here comes first, then the contact if nobody holds it, and
  // otherwise a new id, so joining twice makes no second profile.
  const profile = profileIn(store, orgId, uid) ?? (isFree ? contact : pushId())
  const [person, known] = [store.read(`personnel/${uid}`), store.read(`personnel/${profile}`)]
  const { name, firstName, lastName, email, lastOnline, lastSeen } = isBranch(person) ? person : {}
  const dates = { dateCreated: now, lastUpdated: now }
  // The order of the spreads decides: what the profile already says, such as a contact's name or
  // creation date, wins over the user's own data and the fresh defaults, but the links to
  // organization and user are set last and replace whatever was there.
  store.write([
    [
      `personnel/${profile}`,
      {
        name,
        firstName,
        lastName,
        email,
        lastOnline,
        lastSeen,
        avc: randomColor(),
        ...dates,
        ...(isBranch(known) ? known : {}),
        organization: inOrg(orgId),
        aliasFor: linkTo('personnel', uid),
        user: linkTo('users', uid),
      },
    ],
    [
      `${listPath(inOrg(orgId), 'members')}/${uid}`,
      {
        isActive: true,
        role: linkTo('_roles', present && !isStronger(role, present) ? present : role),
        ...dates,
      },
    ],
  ])
  return profile
}

/** Refuses a change that the caller may not make to a membership; null ends it. */
function assertChange({ store, uid }: Context, orgId: string, member: string, to: Role | null) {
  const from = roleIn(store, inOrg(orgId), member)
  if (from === null) throw invalid('This user is no member of the organization.')
  const isOwner = (other: string) => roleIn(store, inOrg(orgId), other) === 'owner'
  // Counted before the change and including the member concerned, so a sole owner stepping down is
  // judged with owners at 1.
  const owners = membersOf(store, inOrg(orgId)).filter(isOwner).length
  assertRoleChange({ own: roleIn(store, inOrg(orgId), uid), from, to, owners })
}

export const members: Feature = {
  commands: {
    'organizations/roles/change': (context, input) => {
      const { store } = context
      const [orgId, uid, role] = [
        readId(input.organization),
        readId(input.targetUser),
        readRole(input.role),
      ]
      demandPermission(context, MANAGES_ACCESS, inOrg(orgId))
      assertChange(context, orgId, uid, role)
      const membership = `${listPath(inOrg(orgId), 'members')}/${uid}`
      // Writes just these two paths, which leaves isActive and dateCreated of the membership as
      // they are.
      store.write([
        [`${membership}/role`, linkTo('_roles', role)],
        [`${membership}/lastUpdated`, Date.now()],
      ])
    },
  },

  routes: {
    'DELETE /organizations/:organization/members/:user': (context, input) => {
      const { store } = context
      const [orgId, uid] = [readId(input.organization), readId(input.user)]
      // Leaving by oneself needs no permission, yet still has to pass assertChange.
      if (uid !== context.uid) demandPermission(context, MANAGES_ACCESS, inOrg(orgId))
      assertChange(context, orgId, uid, null)
      // The profile outlives the membership unless the text 'true' is given. It is looked up while
      // the user is still a member.
      const profile = input.deleteAlias === 'true' && profileIn(store, orgId, uid)
      store.write([
        [`${listPath(inOrg(orgId), 'members')}/${uid}`, null],
        ...(profile ? [[`personnel/${profile}`, null] as const] : []),
      ])
    },
  },
}
