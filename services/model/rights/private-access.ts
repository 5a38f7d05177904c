import type { Store } from '../../data/store'
import { isBranch, type Value } from '../../data/value'
import type { Collection, Command, Context, Link, MutualList } from '../feature'
import { readId } from '../input'
import { keysIn, linkIn, linksIn, linkTo, listPath, pathTo } from '../links'
import { demand } from '../records/find-record'
import { invalid } from '../service-error'
import { MEMBERS, profileIn, roleIn } from './membership'
import { demandPermission, mayAsAdmin, orgAround } from './permissions'
import { assertRoleChange, readRole } from './role-changes'
import { isRole, isStronger, type Permission, type Role } from './role-table'

/** People and teams get into a private record; the users behind them are its members. */
const LISTS = { personnel: 'members-personnel', teams: 'members-teams' } as const
const PRIVATE = 'private-'

export const privateLists = (collection: string): MutualList[] =>
  Object.entries({ users: MEMBERS, ...LISTS }).map(([other, list]) => ({
    list,
    with: other,
    theirList: PRIVATE + collection,
  }))

const listOf = ({ collection }: Link) => (collection === 'teams' ? LISTS.teams : LISTS.personnel)

function roleOf(entry: Value | null | undefined) {
  const role = linkIn(entry, 'role')?.id
  return isRole(role) ? role : null
}

const entriesIn = (store: Store, item: Link, list: string) => {
  const entries = store.read(listPath(item, list))
  return Object.entries(isBranch(entries) ? entries : {})
}

/** The users that the people and teams of a record stand for, each with their strongest role. */
function usersBehind(store: Store, item: Link) {
  const users = new Map<string, { role: Role; aliasId: string }>()
  const add = (person: string, role: Role | null) => {
    const uid = linkIn(store.read(`personnel/${person}`), 'user')?.id
    if (uid && role && isStronger(role, users.get(uid)?.role ?? null))
      users.set(uid, { role, aliasId: person })
  }
  for (const [person, entry] of entriesIn(store, item, LISTS.personnel)) add(person, roleOf(entry))
  for (const [team, entry] of entriesIn(store, item, LISTS.teams))
    for (const { id } of linksIn(store, linkTo('teams', team), 'members')) add(id, roleOf(entry))
  return users
}

/** Brings the users who see a private record in line with its people and teams. */
export function renewMembers(store: Store, item: Link) {
  const lastUpdated = Date.now()
  const users = usersBehind(store, item)
  const place = listPath(item, MEMBERS)
  const former = keysIn(store.read(place)).filter((uid) => !users.has(uid))
  const isKnown = (uid: string, aliasId: string, role: Role) =>
    store.read(`${place}/${uid}/aliasId`) === aliasId && roleIn(store, item, uid) === role
  store.write([
    ...[...users]
      .filter(([uid, { role, aliasId }]) => !isKnown(uid, aliasId, role))
      .map(([uid, { role, aliasId }]): [string, object] => [
        `${place}/${uid}`,
        { isActive: true, role: linkTo('_roles', role), aliasId, lastUpdated },
      ]),
    ...former.map((uid): [string, null] => [`${place}/${uid}`, null]),
  ])
}

/** Gives a person or team a role in a private record, or takes it away. */
const setMember = (store: Store, item: Link, member: Link, role: Role | null) =>
  store.write([
    [
      `${listPath(item, listOf(member))}/${member.id}`,
      role && { role: linkTo('_roles', role), lastUpdated: Date.now() },
    ],
  ])

/** Without a first member nobody could open a new private record. */
export function addFirstMember(context: Context, item: Link) {
  const { store, uid } = context
  const record = store.read(pathTo(item))
  if (!isBranch(record) || record.isPrivate !== true) return
  const profile = profileIn(store, orgAround(context, item, record), uid)
  if (profile) setMember(store, item, linkTo('personnel', profile), 'owner')
}

/** The private records that a person or team has got into. */
export const privateRecordsOf = (store: Store, member: Link) =>
  keysIn(store.read(`${member.collection}-meta/${member.id}/links`))
    .filter((list) => list.startsWith(PRIVATE))
    .flatMap((list) => linksIn(store, member, list, list.slice(PRIVATE.length)))

/** The caller's role in a private record, as far as it counts when they let others in. */
const ownRole = (context: Context, item: Link, access: Permission) =>
  mayAsAdmin(context, access, item) ? 'owner' : roleIn(context.store, item, context.uid)

/** Whoever joins a team gets into all that it has access to, with the team's role there. */
export function demandLettingIn(context: Context, team: Link) {
  const { store, model } = context
  for (const item of privateRecordsOf(store, team)) {
    const access = model.collections.get(item.collection)?.privacy?.access
    if (!access) continue
    demandPermission(context, access, item)
    const role = roleOf(store.read(`${listPath(item, listOf(team))}/${team.id}`))
    assertRoleChange({ own: ownRole(context, item, access), from: null, to: role, owners: 0 })
  }
}

/** For a person or team behind whom there are other users now. */
export function renewPrivateAccess(store: Store, member: Link) {
  for (const item of privateRecordsOf(store, member)) renewMembers(store, item)
}

const TARGETS = { person: ['personnel', 'targetProfile'], team: ['teams', 'targetTeam'] } as const

/** The commands of the manage-access dialog: "change" and "remove", of a "person" or "team". */
export function accessCommand(
  { name, privacy }: Collection,
  action: string,
  target: string,
): Command | null {
  if (!privacy || (target !== 'person' && target !== 'team')) return null
  const [collection, member] = TARGETS[target]
  return (context, input) => {
    const { store } = context
    const item = linkTo(name, readId(input[privacy.idName]))
    const who = linkTo(collection, readId(input[member]))
    const record = demand(context, item, 'read')
    demandPermission(context, privacy.access, item)
    const role = action === 'remove' ? null : readRole(input.role)
    if (
      role &&
      orgAround(context, who, demand(context, who, 'read')) !== orgAround(context, item, record)
    )
      throw invalid('Only people and teams of the organization can get access.')

    const entries = Object.values(LISTS).flatMap((list) => entriesIn(store, item, list))
    assertRoleChange({
      own: ownRole(context, item, privacy.access),
      from: roleOf(store.read(`${listPath(item, listOf(who))}/${who.id}`)),
      to: role,
      owners: entries.filter(([, entry]) => roleOf(entry) === 'owner').length,
    })
    setMember(store, item, who, role)
  }
}
