/*
 * Declares the people, teams and team types of organizations, the list that shows people and teams
 * together, and the command that changes who is in a team. A person's record may point through
 * aliasFor at another one, and faceOf merges the two wherever a person is viewed, named, listed or
 * shown inside another record. Both people and teams use followFace, which clears the picture on
 * deletion and renews work that shows an outdated name. Deleting either takes a permission and
 * also sight of the private records they have access to.
 */
import type { Store } from '../data/store'
import {
  type Asker,
  type Branch,
  type Collection,
  type Context,
  demand,
  demandLettingIn,
  type Feature,
  inOrg,
  invalid,
  isBranch,
  isOwn,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  listPath,
  members,
  notFound,
  orgOf,
  pathTo,
  privateRecordsOf,
  readData,
  readId,
  readIds,
  seesAll,
  showLinked,
  showPicture,
  type Value,
} from '../model'
import { addPeople } from './samples/people'
import { renewWork } from './shared/assignee-users'
import { AVATAR_FIELDS, ORGANIZATION } from './shared/fields'
import { removePicture } from './shared/own-picture'
import { isColleague } from './users'

/**
 * Tests that the key is present, not its value: a record whose user is null would still count.
 */
const isUser = (person: Branch) => 'user' in person || 'aliasFor' in person
/**
 * Type is required for teams and is no field of personnel, so it tells the two apart where they
 * share a list.
 */
const isTeam = (record: Branch) => 'type' in record

/** What a person or team has got into they lose when they are deleted, and with a team all its people. */
const seesAccessOf = (context: Asker, member: Link) =>
  seesAll(context, privateRecordsOf(context.store, member))

const FACE = ['name', 'firstName', 'lastName', 'avc', 'avatar']

/** A user has one name and face; their profiles in organizations show it. */
function faceOf(store: Store, person: Branch): Branch {
  const alias = linkIn(person, 'aliasFor')
  const user = alias && store.read(pathTo(alias))
  if (!isBranch(user)) return person
  const known = (field: string): [string, Value][] => {
    const value = user[field]
    // A field missing from the linked record yields no entry, for an undefined one would overwrite
    // the person's own value in the spread.
    return value === undefined ? [] : [[field, value]]
  }
  // Later spreads win: the linked email is a fallback, while the linked name and picture take
  // over. If the linked record has name "Ann" and email "a", and this one has name "Annie" and
  // email "b", the result has name "Ann" and email "b".
  return {
    ...Object.fromEntries(known('email')),
    ...person,
    ...Object.fromEntries(FACE.flatMap(known)),
  }
}

/** Who a person or team is, for records that show them: work keeps the name of those who have left. */
export function showFace({ store }: Pick<Context, 'store'>, link: Link | null) {
  const person = link && store.read(pathTo(link))
  // No link gives undefined. A link whose record is gone comes back as it is, with whatever it
  // already carries.
  if (!link || !isBranch(person)) return link ?? undefined
  const { name, avc, avatar } = faceOf(store, person)
  return { ...link, name, avc, avatar: avatar && showPicture(avatar) }
}

/** What shows a person or team keeps up with them, and their picture goes with them. */
const followFace =
  (collection: string): Collection['afterChange'] =>
  (store, id, before, after, model) => {
    const link = linkTo(collection, id)
    if (!after) removePicture(store, link, before)
    // Deleting someone with a name counts as a change, since after?.name is then undefined. A new
    // record has no before, and no work to renew.
    if (before && before.name !== after?.name) renewWork({ model, store }, link)
  }

export const personnel: Feature = {
  collections: [
    {
      name: 'personnel',
      fields: {
        name: { type: 'text' },
        firstName: { type: 'text' },
        lastName: { type: 'text' },
        role: { type: 'text' },
        phone: { type: 'text' },
        email: { type: 'text' },
        organization: ORGANIZATION,
        aliasFor: { type: 'link', to: 'personnel', isFixed: true },
        user: { type: 'link', to: 'users', isFixed: true },
        lastOnline: { type: 'time', isFixed: true },
        lastSeen: { type: 'time', isFixed: true },
        ...AVATAR_FIELDS,
      },
      partOf: 'organization',
      rights: {
        // The second test lets in callers who are not members of the person's organization.
        read: (context, person, id) => members(context, person) || isColleague(context, id),
        create: 'organization_personnel_edit',
        // People edit their own profile without any permission. For others, the profile of a user
        // needs the right over access, and that of a mere contact the right over personnel.
        update: (context, person) =>
          isOwn(context, person) ||
          (isUser(person) ? 'organization_access_edit' : 'organization_personnel_edit'),
        // A member's profile goes with the membership.
        delete: (context, person, id) =>
          !isUser(person) &&
          seesAccessOf(context, linkTo('personnel', id)) &&
          'organization_personnel_edit',
      },
      belongsTo: [
        { link: 'organization', list: 'personnel', channel: 'people' },
        { link: 'aliasFor', list: 'aliases', value: orgOf },
      ],
      nameOf: (store, person) => faceOf(store, person).name,
      view: ({ store }, person) => {
        const face = faceOf(store, person)
        return { ...face, avatar: face.avatar && showPicture(face.avatar) }
      },
      channels: (store, id) => {
        // The aliases list holds organization ids as its values, because belongsTo below stores
        // orgOf there. So a change to the main profile is announced in each organization where an
        // alias shows its face.
        const aliases = store.read(listPath(linkTo('personnel', id), 'aliases'))
        return Object.values(aliases ?? {}).map((org) => [inOrg(String(org)), 'people'])
      },
      afterChange: followFace('personnel'),
    },
    {
      name: 'teams',
      fields: {
        name: { type: 'text', required: true },
        type: { type: 'link', to: 'team-types', required: true },
        description: { type: 'prose' },
        organization: ORGANIZATION,
        ...AVATAR_FIELDS,
      },
      partOf: 'organization',
      rights: {
        create: 'organization_teams_edit',
        update: 'organization_teams_edit',
        delete: (context, _team, id) =>
          seesAccessOf(context, linkTo('teams', id)) && 'organization_teams_edit',
      },
      belongsTo: [
        { link: 'organization', list: 'teams', channel: 'people' },
        { link: 'type', list: 'teams' },
      ],
      mutual: [{ list: 'members', with: 'personnel', theirList: 'teams' }],
      view: (context, team) => ({ type: showLinked(context, team, 'type') }),
      afterChange: followFace('teams'),
    },
    {
      name: 'team-types',
      fields: {
        name: { type: 'text', required: true },
        namePlural: { type: 'text', required: true },
        description: { type: 'prose' },
        organization: ORGANIZATION,
      },
      partOf: 'organization',
      rights: {
        create: 'organization_team-types_edit',
        update: 'organization_team-types_edit',
        delete: 'organization_team-types_edit',
      },
      belongsTo: [{ link: 'organization', list: 'team-types', channel: 'people' }],
    },
  ],

  lists: [
    {
      path: 'organizations/:parent/people',
      entries: ({ store }, parent) =>
        ['personnel', 'teams'].flatMap((name) => linksIn(store, inOrg(parent), name)),
      named: faceOf,
      filters: {
        // Nothing but an explicit false filters; an option left out keeps everything.
        includeTeams: (record, option) => option !== false || !isTeam(record),
        includeUsers: (record, option) => option !== false || !isUser(record),
        // Teams must be let through here by name, for isUser is false for them too and they would
        // vanish along with the contacts.
        includeNonUsers: (record, option) => option !== false || isTeam(record) || isUser(record),
      },
    },
  ],

  commands: {
    'teams/members/update': (context, input) => {
      const { store } = context
      const data = readData(input.data)
      const team = linkTo('teams', readId(data.teamId))
      // The organization is taken from the stored team that the caller may update, not from the
      // input.
      const org = orgOf(demand(context, team, 'update'))
      const now = Date.now()
      const placeOf = (person: string) => `${listPath(team, 'members')}/${person}`
      const added = readIds(data.add)
      // People who are not in the team are dropped here, so removing them again writes nothing.
      const removed = readIds(data.remove).filter((person) => store.read(placeOf(person)) !== null)
      // Everyone to be added is checked before the single write below, so one wrong id leaves the
      // team as it was.
      for (const person of added) {
        const record = store.read(`personnel/${person}`)
        if (record === null) throw notFound()
        if (orgOf(record) !== org)
          throw invalid('Only people of the organization can join its teams.')
      }
      // Joining a team brings its access, so adding people asks for more than the right to update.
      // Removing them does not.
      if (added.length) demandLettingIn(context, team)
      const entry = { name: 'Member', dateCreated: now, lastUpdated: now }
      store.write([
        ...removed.map((person) => [placeOf(person), null] as const),
        ...added.map((person) => [placeOf(person), entry] as const),
      ])
    },
  },

  samples: addPeople,
}
