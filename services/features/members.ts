import { pushId } from '../data/push-id'
import type { Store } from '../data/store'
import { isBranch } from '../data/value'
import type { Context, Feature } from '../model/feature'
import { readId } from '../model/input'
import { channelPath, keysIn, linkTo, listPath } from '../model/links'
import { mayInOrg, roleIn } from '../model/permissions'
import { denied, invalid } from '../model/service-error'
import { ROLES } from './roles'
import { randomColor } from './shared-fields'

const MANAGES_ACCESS = 'organization_access_edit'
const org = (id: string) => linkTo('organizations', id)
const orgRole = (store: Store, orgId: string, uid: string) =>
  roleIn(store, 'organizations', orgId, uid)

export const membersOf = (store: Store, orgId: string) =>
  keysIn(store.read(listPath(org(orgId), 'members')))

export function readRole(role: unknown) {
  const known = ROLES.find((name) => name === role)
  if (!known) throw invalid(`There is no role "${role}".`)
  return known
}

/** The person that stands for a user within one organization. */
export function profileIn(store: Store, orgId: string, uid: string) {
  const aliases = store.read(listPath(linkTo('personnel', uid), 'aliases'))
  return Object.entries(isBranch(aliases) ? aliases : {}).find(([, owner]) => owner === orgId)?.[0]
}

function touchMembership(store: Store, orgId: string, uid: string) {
  store.touch(channelPath(org(orgId), 'people'))
  store.touch(channelPath(linkTo('users', uid), 'organizations'))
}

/** Makes a user a member. A contact that they were invited as becomes their profile. */
export function addMember(
  store: Store,
  orgId: string,
  uid: string,
  role: string,
  contact?: string,
) {
  const now = Date.now()
  const profile = profileIn(store, orgId, uid) ?? contact ?? pushId()
  const [person, known] = [store.read(`personnel/${uid}`), store.read(`personnel/${profile}`)]
  const { name, firstName, lastName, email } = isBranch(person) ? person : {}
  const dates = { dateCreated: now, lastUpdated: now }
  store.transaction(() => {
    store.write([
      [
        `personnel/${profile}`,
        {
          name,
          firstName,
          lastName,
          email,
          avc: randomColor(),
          ...dates,
          ...(isBranch(known) ? known : {}),
          organization: org(orgId),
          aliasFor: linkTo('personnel', uid),
          user: linkTo('users', uid),
        },
      ],
      [
        `${listPath(org(orgId), 'members')}/${uid}`,
        { isActive: true, role: linkTo('_roles', role), ...dates },
      ],
      [`${listPath(linkTo('users', uid), 'organizations')}/${orgId}`, true],
    ])
    touchMembership(store, orgId, uid)
  })
  return profile
}

/** Owners are made, changed and removed by owners, and one always stays. */
function demandChange({ store, uid }: Context, orgId: string, member: string, role?: string) {
  const present = orgRole(store, orgId, member)
  if (present === null) throw invalid('This user is no member of the organization.')
  if (present !== 'owner' && role !== 'owner') return
  if (orgRole(store, orgId, uid) !== 'owner') throw denied()
  const isOwner = (other: string) => orgRole(store, orgId, other) === 'owner'
  if (role !== 'owner' && membersOf(store, orgId).filter(isOwner).length === 1)
    throw invalid('An organization needs an owner.')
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
      if (!mayInOrg(context, orgId, MANAGES_ACCESS)) throw denied()
      demandChange(context, orgId, uid, role)
      const membership = `${listPath(org(orgId), 'members')}/${uid}`
      store.transaction(() => {
        store.write([
          [`${membership}/role`, linkTo('_roles', role)],
          [`${membership}/lastUpdated`, Date.now()],
        ])
        touchMembership(store, orgId, uid)
      })
    },
  },

  routes: {
    'DELETE /organizations/:organization/members/:user': (context, input) => {
      const { store } = context
      const [orgId, uid] = [readId(input.organization), readId(input.user)]
      if (uid !== context.uid && !mayInOrg(context, orgId, MANAGES_ACCESS)) throw denied()
      demandChange(context, orgId, uid)
      const profile = input.deleteAlias === 'true' && profileIn(store, orgId, uid)
      store.transaction(() => {
        store.write([
          [`${listPath(org(orgId), 'members')}/${uid}`, null],
          [`${listPath(linkTo('users', uid), 'organizations')}/${orgId}`, null],
          ...(profile ? [[`personnel/${profile}`, null] as const] : []),
        ])
        touchMembership(store, orgId, uid)
      })
    },
  },
}
