import { pushId } from '../data/push-id'
import type { Store } from '../data/store'
import { isBranch, type Value } from '../data/value'
import type { Context, Feature } from '../model/feature'
import { channelPath, keysIn, linkIn, linkTo, listPath, pathTo } from '../model/links'
import { isMember, mayInOrg, roleIn } from '../model/permissions'
import { demand, readId } from '../model/records'
import { denied, invalid } from '../model/service-error'
import { ROLES } from './roles'
import { randomColor } from './users'

export const CAMERA_FIELDS = {
  overrideCameraSettings: { type: 'boolean' },
  cameraResolution: { type: 'number' },
  jpgQuality: { type: 'number' },
  vidQuality: { type: 'number' },
} as const

const org = (id: string) => linkTo('organizations', id)
const membersOf = (store: Store, id: string) => keysIn(store.read(listPath(org(id), 'members')))

/** Everyone's view of people: the list of an organization and who belongs to it. */
const touchMembership = (store: Store, orgId: string, uid: string) => {
  store.touch(channelPath(org(orgId), 'people'))
  store.touch(channelPath(linkTo('users', uid), 'organizations'))
}

/** The person record that stands for a user within one organization. */
export const profileIn = (store: Store, orgId: string, uid: string) =>
  keysIn(store.read(`personnel-meta/${uid}/links/aliases`)).find(
    (id) => store.read(`personnel-meta/${uid}/links/aliases/${id}`) === orgId,
  )

/** Makes a user a member, with a profile of their own among the organization's people. */
export function addMember(
  store: Store,
  orgId: string,
  uid: string,
  role: string,
  profile?: string,
) {
  const now = Date.now()
  const person = store.read(`personnel/${uid}`)
  const { name, firstName, lastName, email } = isBranch(person) ? person : {}
  const id = profileIn(store, orgId, uid) ?? profile ?? pushId()
  const existing = store.read(`personnel/${id}`)
  const record = {
    ...{ name, firstName, lastName, email, avc: randomColor(), dateCreated: now },
    ...(isBranch(existing) ? existing : {}),
    organization: org(orgId),
    aliasFor: linkTo('personnel', uid),
    user: linkTo('users', uid),
    lastUpdated: now,
  }
  const membership = { isActive: true, role: linkTo('_roles', role), dateCreated: now }
  store.transaction(() => {
    store.write([
      [`personnel/${id}`, record],
      [`${listPath(org(orgId), 'members')}/${uid}`, { ...membership, lastUpdated: now }],
      [`${listPath(linkTo('users', uid), 'organizations')}/${orgId}`, true],
    ])
    touchMembership(store, orgId, uid)
  })
  return id
}

/** Only an owner makes or changes an owner, and there is always one left. */
function demandRoleChange(
  { store, uid, ...rest }: Context,
  orgId: string,
  target: string,
  role?: string,
) {
  const context = { store, uid, ...rest }
  if (!mayInOrg(context, orgId, 'organization_access_edit')) throw denied()
  const present = roleIn(store, 'organizations', orgId, target)
  if (present === null) throw invalid('This user is no member of the organization.')
  const isOwnerMatter = present === 'owner' || role === 'owner'
  if (isOwnerMatter && roleIn(store, 'organizations', orgId, uid) !== 'owner') throw denied()
  const owners = membersOf(store, orgId).filter(
    (member) => roleIn(store, 'organizations', orgId, member) === 'owner',
  )
  if (present === 'owner' && role !== 'owner' && owners.length === 1)
    throw invalid('An organization needs an owner.')
}

export const readRole = (role: unknown) => {
  if (!ROLES.includes(role as never)) throw invalid(`There is no role "${role}".`)
  return role as string
}

const nameOfLinked = (store: Store, record: Value | null, field: string) => {
  const link = linkIn(record, field)
  const linked = link && store.read(pathTo(link))
  return isBranch(linked)
    ? { ...link, name: linked.name, avc: linked.avc, avatar: linked.avatar }
    : undefined
}

export const organizations: Feature = {
  collections: [
    {
      name: 'organizations',
      idName: 'organizationId',
      fields: {
        name: { type: 'text', required: true },
        description: { type: 'text' },
        poc: { type: 'link', to: 'personnel' },
        avatar: { type: 'link', to: 'file-metadata' },
        avc: { type: 'number', start: randomColor },
        ...CAMERA_FIELDS,
      },
      rights: {
        read: (context, _record, id) => isMember(context, id),
        create: ({ uid }) => uid !== '',
        update: (context, _record, id) => mayInOrg(context, id, 'organization_data_edit'),
        delete: ({ store, uid }, _record, id) =>
          roleIn(store, 'organizations', id, uid) === 'owner',
      },
      afterCreate: ({ store, uid }, id) => addMember(store, id, uid, 'owner'),
      channels: (store, id) =>
        membersOf(store, id).map((uid) => channelPath(linkTo('users', uid), 'organizations')),
      view: (context, record, id) => ({
        poc: nameOfLinked(context.store, record, 'poc'),
        role: roleIn(context.store, 'organizations', id, context.uid),
        permissions: {
          organization_access_view: mayInOrg(context, id, 'organization_access_view'),
        },
      }),
    },
  ],

  lists: [
    {
      path: 'users/:parent/organizations',
      entries: ({ store, uid }, parent) =>
        parent === uid
          ? keysIn(store.read(listPath(linkTo('users', uid), 'organizations'))).map(org)
          : [],
    },
  ],

  commands: {
    'organizations/roles/change': (context, input) => {
      const [orgId, uid] = [readId(input.organization), readId(input.targetUser)]
      const role = readRole(input.role)
      demandRoleChange(context, orgId, uid, role)
      const membership = `${listPath(org(orgId), 'members')}/${uid}`
      context.store.write([
        [`${membership}/role`, linkTo('_roles', role)],
        [`${membership}/lastUpdated`, Date.now()],
      ])
      touchMembership(context.store, orgId, uid)
    },
  },

  routes: {
    'DELETE /organizations/:organization/members/:user': (context, input) => {
      const { store } = context
      const [orgId, uid] = [readId(input.organization), readId(input.user)]
      demand(context, org(orgId), 'read')
      if (uid !== context.uid || roleIn(store, 'organizations', orgId, uid) === 'owner')
        demandRoleChange(context, orgId, uid)
      const profile = profileIn(store, orgId, uid)
      store.write([
        [`${listPath(org(orgId), 'members')}/${uid}`, null],
        [`${listPath(linkTo('users', uid), 'organizations')}/${orgId}`, null],
        ...(profile && input.deleteAlias === 'true'
          ? [[`personnel/${profile}`, null] as const]
          : []),
      ])
      touchMembership(store, orgId, uid)
    },
  },
}
