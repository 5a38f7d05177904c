import { randomBytes } from 'node:crypto'
import type { Store } from '../data/store'
import {
  addRecord,
  assertRoleChange,
  type Branch,
  type Command,
  type Context,
  demand,
  demandPermission,
  everyone,
  type Feature,
  type Input,
  inOrg,
  invalid,
  isBranch,
  isEmail,
  isOwn,
  keysIn,
  linkIn,
  linkTo,
  nobody,
  notFound,
  orgOf,
  pathTo,
  profileIn,
  readData,
  readId,
  readRole,
  readText,
  roleIn,
} from '../model'
import { addMember } from './members'
import { ORGANIZATION } from './shared/fields'

const CODES = 'organization-invite-access-codes'
const CODE_LIFE = 7 * 24 * 3600_000
/** In ms: whoever taps twice, or has heard no reply, asks for a letter that is on its way already. */
const LETTER_TIME = 60_000
const OPEN = ['pending', 'email_sent']
const OVER = ['accepted', 'rejected', 'cancelled']

const INVITES = 'organization_access_edit'

/** Someone who has no account yet, but an invitation to the sample organization. */
export const SAMPLE_INVITEE = {
  inviteeName: 'Noor Haddad',
  inviteeEmail: 'noor.haddad@example.com',
}

/** Others who have not joined: the letter is on its way, came back, or was declined. */
const OTHER_INVITEES = [
  ['Ewan Ross', 'ewan.ross@example.com', 'power_user', 'email_sent'],
  ['Calder Water Board', 'offcie@calder-water.example', 'user', 'error_failed_to_deliver'],
  ['Lucía Ortega', 'lucia.ortega@example.com', 'user', 'rejected'],
]

const roleOf = (invite: Branch | null) => {
  const role = linkIn(invite, 'inviteeRole')
  return role && readRole(role.id)
}

/**
 * Nobody invites to more than they may do themselves, nor changes whom an invitation to more is for.
 */
function assertRole({ store, uid }: Context, orgId: string, invite: Branch, before: Branch | null) {
  const own = roleIn(store, inOrg(orgId), uid)
  assertRoleChange({ own, from: roleOf(before), to: roleOf(invite), owners: 0 })
}

/** What has been answered or cancelled meanwhile stays as it is. */
function assertOpen(invite: Branch) {
  if (OVER.includes(String(invite.status))) throw invalid('This invitation is no longer open.')
}

const codesIn = (store: Store) => Object.entries(store.read(CODES) ?? {}) as [string, Branch][]

const nameAt = (store: Store, path: string) => {
  const record = store.read(path)
  return isBranch(record) ? String(record.name ?? '') : ''
}

/** A fresh code for an invitation, and the letter that brings it. */
function sendCode({ store, sendMail }: Context, inviteId: string, invite: Branch) {
  const code = randomBytes(12).toString('base64url')
  const now = Date.now()
  const organizationName = nameAt(store, `organizations/${orgOf(invite)}`)
  const inviterName = nameAt(store, `personnel/${linkIn(invite, 'createdBy')?.id}`)
  const { inviteeName, inviteeEmail } = invite
  const letter = `${inviterName} invites you to ${organizationName}: /#/invitation-login/${code}`
  store.write([
    [
      `${CODES}/${code}`,
      {
        organizationName,
        inviterName,
        inviteeName,
        inviteeEmail,
        inviteId,
        expires: now + CODE_LIFE,
        dateCreated: now,
        lastUpdated: now,
      },
    ],
    [`organization-invites/${inviteId}/status`, 'email_sent'],
  ])
  store.onceStored(() => sendMail(String(inviteeEmail), letter))
}

/** Puts an invitation among those of a user, who can answer it there unless it counts as read. */
function giveTo(store: Store, uid: string, id: string, invite: Branch, isRead = false) {
  const inviter = profileIn(store, orgOf(invite), linkIn(invite, 'createdBy')?.id ?? '')
  const now = Date.now()
  const own = {
    user: linkTo('users', uid),
    organization: linkIn(invite, 'organization'),
    inviter: inviter ? linkTo('personnel', inviter) : null,
    status: OPEN.includes(String(invite.status)) ? 'pending' : invite.status,
    ...(isRead && { isRead }),
    dateCreated: now,
    lastUpdated: now,
  }
  store.write([[pathTo(linkTo('user-invites', id)), own]])
}

/** The codes lead nowhere any more. */
const endCodes = (store: Store, id: string) =>
  codesIn(store)
    .filter(([, { inviteId }]) => inviteId === id)
    .map(([code]) => [`${CODES}/${code}`, null] as const)

/**
 * The one contact of an organization with that address, in whichever letters it is written: who is
 * invited by it shall not stand among the people twice.
 */
function findContact(store: Store, orgId: string, email: string) {
  const people = Object.entries((store.read('personnel') ?? {}) as Record<string, Branch>)
  const [contact, ...others] = people.filter(
    ([, person]) =>
      orgOf(person) === orgId &&
      !person.aliasFor &&
      String(person.email ?? '').toLowerCase() === email.toLowerCase(),
  )
  return others.length === 0 ? contact?.[0] : undefined
}

function send(context: Context, input: Input) {
  const organization = inOrg(readId(input.organization))
  const email = readText(input.inviteeEmail).trim()
  const inviteeRole = { ...linkTo('_roles', readRole(input.inviteeRoleId ?? 'user')) }
  if (!isEmail(email)) throw invalid('This is no e-mail address.')
  demandPermission(context, INVITES, organization)
  assertRole(context, organization.id, { inviteeRole }, null)
  const inviteeAlias = input.inviteeAlias ? readId(input.inviteeAlias) : null
  if (inviteeAlias) {
    const contact = demand(context, linkTo('personnel', inviteeAlias), 'read')
    if (orgOf(contact) !== organization.id || contact.aliasFor)
      throw invalid('Only a contact of the organization can be invited as one.')
  }
  const id = addRecord(context, 'organization-invites', {
    organization,
    inviteeEmail: email,
    inviteeName: input.inviteeName || null,
    inviteeRole,
    inviteeAlias,
  })
  const invite = demand(context, linkTo('organization-invites', id), 'read')
  sendCode(context, id, invite)
  return { inviteId: id }
}

const onInvite =
  (act: (context: Context, id: string, invite: Branch) => void): Command =>
  (context, input) => {
    const id = readId(input.inviteId)
    act(context, id, demand(context, linkTo('organization-invites', id), 'update'))
  }

const onOpenInvite = (act: Parameters<typeof onInvite>[0]) =>
  onInvite((context, id, invite) => {
    assertOpen(invite)
    act(context, id, invite)
  })

/** The latest code that was sent to an address and can still be used or renewed. */
export function findOpenCode(store: Store, email: string) {
  const open = codesIn(store).filter(([, { inviteId, inviteeEmail }]) => {
    const status = store.read(`organization-invites/${inviteId}/status`)
    return inviteeEmail === email && OPEN.includes(String(status))
  })
  return open.sort(([, a], [, b]) => Number(b.expires) - Number(a.expires))[0]?.[0]
}

/** An invitation that its code still leads to. */
function inviteOf(store: Store, code: unknown) {
  const access = store.read(`${CODES}/${readId(code)}`)
  const id = isBranch(access) ? String(access.inviteId) : ''
  const invite = store.read(`organization-invites/${id}`)
  if (!isBranch(access) || !isBranch(invite)) throw notFound('There is no such invitation.')
  return { id, invite, expires: Number(access.expires) }
}

/** A member, too, can be invited to a stronger role. */
const isFor = (store: Store, uid: string, { inviteeEmail }: Branch) =>
  String(store.read(`users/${uid}/email`)).toLowerCase() === String(inviteeEmail).toLowerCase()

/** Whoever follows the link of a letter finds the invitation among their own from then on. */
export function openInvitation({ store, uid }: Pick<Context, 'store' | 'uid'>, code: unknown) {
  const { id, invite, expires } = inviteOf(store, code)
  if (expires < Date.now()) throw invalid('This invitation has expired.')
  const holder = linkIn(store.read(`user-invites/${id}`), 'user')?.id
  // A member has nothing to answer here, and would use up what is meant for somebody else; nor has
  // anybody else once its holder has answered.
  const isOver = holder !== undefined && !OPEN.includes(String(invite.status))
  const isMember = roleIn(store, inOrg(orgOf(invite)), uid) !== null
  if (holder !== uid && (isOver || (isMember && !isFor(store, uid, invite)))) {
    const inviteId = `${id}-${uid}`
    giveTo(store, uid, inviteId, invite, true)
    return { inviteId }
  }
  giveTo(store, uid, id, invite)
  return { inviteId: id }
}

export const invitations: Feature = {
  collections: [
    {
      name: 'organization-invites',
      fields: {
        inviteeEmail: { type: 'text', required: true },
        inviteeName: { type: 'text' },
        inviteeRole: { type: 'link', to: '_roles', required: true },
        inviteeAlias: { type: 'id', to: 'personnel', isFixed: true },
        status: { type: 'text', start: 'pending', isFixed: true },
        organization: { ...ORGANIZATION, isFixed: true },
      },
      partOf: 'organization',
      rights: { read: INVITES, create: nobody, update: INVITES, delete: INVITES },
      check: (context, after, before) => {
        if (before) assertOpen(before)
        assertRole(context, orgOf(after), after, before)
      },
      belongsTo: [{ link: 'organization', list: 'invites' }],
      afterChange: (store, id, _before, after) => {
        if (after) return
        const given = keysIn(store.read('user-invites')).filter((key) => key.startsWith(id))
        store.write([
          ...given.map((key) => [`user-invites/${key}`, null] as const),
          ...endCodes(store, id),
        ])
      },
    },
    {
      // As the invited user has it, under the same id.
      name: 'user-invites',
      fields: {
        user: { type: 'link', to: 'users', isFixed: true },
        organization: { type: 'link', to: 'organizations', isFixed: true },
        inviter: { type: 'link', to: 'personnel', isFixed: true },
        status: { type: 'text', isFixed: true },
        isRead: { type: 'boolean', isFixed: true },
      },
      rights: {
        read: isOwn,
        create: nobody,
        update: nobody,
        delete: nobody,
      },
      belongsTo: [{ link: 'user', list: 'invites' }],
      channels: (_store, _id, invite) => {
        const user = linkIn(invite, 'user')
        return user ? [[user, 'todo-messages']] : []
      },
    },
    {
      name: CODES,
      fields: {
        organizationName: { type: 'text', isFixed: true },
        inviterName: { type: 'text', isFixed: true },
        inviteeName: { type: 'text', isFixed: true },
        inviteeEmail: { type: 'text', isFixed: true },
        inviteId: { type: 'id', to: 'organization-invites', isFixed: true },
        expires: { type: 'time', isFixed: true },
      },
      // No invitation lists its codes: whoever may see it could then answer it.
      rights: { read: everyone, create: nobody, update: nobody, delete: nobody },
    },
  ],

  // The code is the secret: whoever has it may look, and nobody may list them.
  nodes: [{ path: `${CODES}/:code`, read: everyone }],

  commands: {
    'organizations/invites/send': (context, input) => send(context, readData(input.data)),
    organization_invite: (context, { organization, inviteeName, email }) =>
      send(context, { organization, inviteeName, inviteeEmail: email }),
    'organizations/invites/resend': onOpenInvite(sendCode),
    'organizations/invites/cancelled': onOpenInvite(({ store }, id) =>
      store.write([
        [`organization-invites/${id}/status`, 'cancelled'],
        ...(store.read(`user-invites/${id}`)
          ? [[`user-invites/${id}/status`, 'cancelled'] as const]
          : []),
        ...endCodes(store, id),
      ]),
    ),
    'organizations/invites/delete': onInvite(({ store }, id) =>
      store.write([[`organization-invites/${id}`, null]]),
    ),

    'organizations/invites/response': (context, input) => {
      const { store, uid } = context
      const id = readId(input.inviteId)
      demand(context, linkTo('user-invites', id), 'read')
      const invite = store.read(`organization-invites/${id}`)
      if (!isBranch(invite) || !OPEN.includes(String(invite.status)))
        throw notFound('This invitation is no longer open.')
      if (input.status !== 'accepted' && input.status !== 'rejected')
        throw invalid('An invitation is accepted or rejected.')
      store.write([
        [`organization-invites/${id}/status`, input.status],
        [`user-invites/${id}/status`, input.status],
        [`user-invites/${id}/lastUpdated`, Date.now()],
        // Whoever has accepted still reads there that they are a member.
        ...(input.status === 'rejected' ? endCodes(store, id) : []),
      ])
      if (input.status === 'rejected') return {}
      // The address may have been corrected since the invitation was sent.
      const contact =
        linkIn(invite, 'inviteeAlias', 'personnel')?.id ??
        findContact(store, orgOf(invite), String(invite.inviteeEmail))
      addMember(store, orgOf(invite), uid, roleOf(invite) ?? 'user', contact)
      return { organizationId: orgOf(invite) }
    },
  },

  openRoutes: {
    'PUT /organization-invite-code-refresh/:code': (context, { code }) => {
      const { id, invite } = inviteOf(context.store, code)
      if (!OPEN.includes(String(invite.status))) throw notFound('There is no such invitation.')
      const isOnItsWay = codesIn(context.store).some(
        ([other, { inviteId, dateCreated }]) =>
          other !== code && inviteId === id && Date.now() - Number(dateCreated) < LETTER_TIME,
      )
      if (!isOnItsWay) sendCode(context, id, invite)
    },
  },

  routes: {
    'PUT /organization-invite-codes/:code/acknowledge': (context, { code }) =>
      openInvitation(context, code),
  },

  samples: ({ run, orgId, as }) => {
    const invite = (data: object) =>
      run('organizations/invites/send', { data: { ...data, organization: orgId } }).inviteId
    invite(SAMPLE_INVITEE)
    for (const [inviteeName, inviteeEmail, inviteeRoleId, status = ''] of OTHER_INVITEES) {
      const id = invite({ inviteeName, inviteeEmail, inviteeRoleId })
      as().store.write([[`organization-invites/${id}/status`, status]])
    }
  },
}
