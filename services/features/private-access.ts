import type { Store } from '../data/store'
import { isBranch } from '../data/value'
import type { Command, Context, Link } from '../model/feature'
import { readId } from '../model/input'
import { keysIn, linkIn, linkTo, listPath } from '../model/links'
import { orgOf } from '../model/permissions'
import { demand } from '../model/records'
import { denied, invalid } from '../model/service-error'
import { readRole } from './members'
import { ROLES } from './roles'

const PEOPLE = { list: 'members-personnel', collection: 'personnel' }
const TEAMS = { list: 'members-teams', collection: 'teams' }

/** Private items of one kind: who may decide who gets in, and where members keep them. */
export interface PrivateKind {
  collection: string
  /** The member of the commands that names the item. */
  idName: string
  /** The list in which users, people and teams keep such items. */
  list: string
  mayEdit: (context: Context, id: string) => boolean
}

const roleOf = (entry: unknown) => (isBranch(entry) ? linkIn(entry, 'role')?.id : undefined)

/** The users that the people and teams of an item stand for, each with their strongest role. */
function usersBehind(store: Store, item: Link) {
  const users = new Map<string, { role: string; aliasId: string }>()
  const add = (person: string, role: string | undefined) => {
    const uid = linkIn(store.read(`personnel/${person}`), 'user')?.id
    if (!uid || !role) return
    const present = users.get(uid)?.role
    if (!present || ROLES.indexOf(role as never) < ROLES.indexOf(present as never))
      users.set(uid, { role, aliasId: person })
  }
  const entriesOf = (list: string) => {
    const entries = store.read(listPath(item, list))
    return Object.entries(isBranch(entries) ? entries : {})
  }
  for (const [person, entry] of entriesOf(PEOPLE.list)) add(person, roleOf(entry))
  for (const [team, entry] of entriesOf(TEAMS.list))
    for (const person of keysIn(store.read(listPath(linkTo('teams', team), 'members'))))
      add(person, roleOf(entry))
  return users
}

/** Brings the users who may see a private item in line with its people and teams. */
export function renewMembers(store: Store, item: Link, list: string) {
  const now = Date.now()
  const users = usersBehind(store, item)
  const former = keysIn(store.read(listPath(item, 'members'))).filter((uid) => !users.has(uid))
  store.write([
    ...[...users].flatMap(([uid, { role, aliasId }]) => [
      [
        `${listPath(item, 'members')}/${uid}`,
        { isActive: true, role: linkTo('_roles', role), aliasId, lastUpdated: now },
      ] as const,
      [`${listPath(linkTo('users', uid), list)}/${item.id}`, true] as const,
    ]),
    ...former.flatMap((uid) => [
      [`${listPath(item, 'members')}/${uid}`, null] as const,
      [`${listPath(linkTo('users', uid), list)}/${item.id}`, null] as const,
    ]),
  ])
}

/** Gives a person or team a role in a private item, or takes it away. */
export function setMember(
  store: Store,
  item: Link,
  list: string,
  member: Link,
  role: string | null,
) {
  const kind = member.collection === TEAMS.collection ? TEAMS : PEOPLE
  const entry = role && { role: linkTo('_roles', role), lastUpdated: Date.now() }
  store.transaction(() => {
    store.write([
      [`${listPath(item, kind.list)}/${member.id}`, entry],
      [`${listPath(member, list)}/${item.id}`, role && true],
    ])
    renewMembers(store, item, list)
  })
}

/** The commands of the manage-access dialog for one kind of item. */
export function accessCommands(kind: PrivateKind): Record<string, Command> {
  const command =
    (target: 'targetProfile' | 'targetTeam', isRemoval: boolean): Command =>
    (context, input) => {
      const item = linkTo(kind.collection, readId(input[kind.idName]))
      const member = linkTo(target === 'targetTeam' ? 'teams' : 'personnel', readId(input[target]))
      const record = demand(context, item, 'read')
      if (!kind.mayEdit(context, item.id)) throw denied()
      if (!isRemoval && orgOf(demand(context, member, 'read')) !== orgOf(record))
        throw invalid('Only people and teams of the organization can get access.')
      setMember(context.store, item, kind.list, member, isRemoval ? null : readRole(input.role))
    }
  return {
    [`${kind.collection}/members/change-person`]: command('targetProfile', false),
    [`${kind.collection}/members/change-team`]: command('targetTeam', false),
    [`${kind.collection}/members/remove-person`]: command('targetProfile', true),
    [`${kind.collection}/members/remove-team`]: command('targetTeam', true),
  }
}
