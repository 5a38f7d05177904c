import type { Store } from '../data/store'
import { type Branch, isBranch, type Value } from '../data/value'
import type { Collection, Context, Feature, Right } from '../model/feature'
import { readData, readId, readIds } from '../model/input'
import { channelPath, linkIn, linksIn, linkTo, listPath, pathTo } from '../model/links'
import { isMember, mayInOrg, orgOf } from '../model/permissions'
import { demand, showLinked } from '../model/records'
import { invalid } from '../model/service-error'
import { AVATAR_FIELDS, ORGANIZATION } from './shared-fields'
import { isColleague } from './users'

const withPermission =
  (permission: string): Right =>
  (context, record) =>
    mayInOrg(context, orgOf(record), permission)

const inOrganization = (permission: string): Collection['rights'] => {
  const right = withPermission(permission)
  return {
    read: (context, record) => isMember(context, orgOf(record)),
    create: right,
    update: right,
    delete: right,
  }
}

const people = inOrganization('organization_personnel_edit')
const isUser = (person: Branch) => 'user' in person || 'aliasFor' in person
const isTeam = (record: Branch) => 'type' in record

/** A user's own person, and their profiles in organizations. */
const isOwn = ({ uid }: Context, person: Branch) => linkIn(person, 'user')?.id === uid

const FACE = ['name', 'firstName', 'lastName', 'avc', 'avatar']

/** A user has one name and face; their profiles in organizations show it. */
function faceOf(store: Store, person: Branch): Branch {
  const alias = linkIn(person, 'aliasFor')
  const user = alias && store.read(pathTo(alias))
  if (!isBranch(user)) return person
  const known = (field: string): [string, Value][] => {
    const value = user[field]
    return value === undefined ? [] : [[field, value]]
  }
  return {
    ...Object.fromEntries(known('email')),
    ...person,
    ...Object.fromEntries(FACE.flatMap(known)),
  }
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
        aliasFor: { type: 'link', isFixed: true },
        user: { type: 'link', isFixed: true },
        lastOnline: { type: 'number', isFixed: true },
        lastSeen: { type: 'number', isFixed: true },
        ...AVATAR_FIELDS,
      },
      belongsTo: [
        { link: 'organization', list: 'personnel', channel: 'people' },
        { link: 'aliasFor', list: 'aliases', value: orgOf },
      ],
      rights: {
        ...people,
        read: (context, person, id) => people.read(context, person, id) || isColleague(context, id),
        update: (context, person, id) =>
          isOwn(context, person) || people.update(context, person, id),
      },
      view: ({ store }, person) => faceOf(store, person),
      channels: (store, id) => {
        const aliases = store.read(listPath(linkTo('personnel', id), 'aliases'))
        return Object.values(aliases ?? {}).map((org) =>
          channelPath(linkTo('organizations', String(org)), 'people'),
        )
      },
    },
    {
      name: 'teams',
      fields: {
        name: { type: 'text', required: true },
        type: { type: 'link', to: 'team-types', required: true },
        description: { type: 'text' },
        organization: ORGANIZATION,
        ...AVATAR_FIELDS,
      },
      belongsTo: [
        { link: 'organization', list: 'teams', channel: 'people' },
        { link: 'type', list: 'teams' },
      ],
      rights: inOrganization('organization_teams_edit'),
      view: (context, team) => ({ type: showLinked(context, team, 'type') }),
    },
    {
      name: 'team-types',
      fields: {
        name: { type: 'text', required: true },
        namePlural: { type: 'text', required: true },
        description: { type: 'text' },
        organization: ORGANIZATION,
      },
      belongsTo: [{ link: 'organization', list: 'team-types', channel: 'people' }],
      rights: inOrganization('organization_team-types_edit'),
    },
  ],

  lists: [
    {
      path: 'organizations/:parent/people',
      entries: ({ store }, parent) => {
        const organization = linkTo('organizations', parent)
        return ['personnel', 'teams'].flatMap((name) => linksIn(store, organization, name))
      },
      named: faceOf,
      filters: {
        includeTeams: (record, option) => option !== false || !isTeam(record),
        includeUsers: (record, option) => option !== false || !isUser(record),
        includeNonUsers: (record, option) => option !== false || isTeam(record) || isUser(record),
      },
    },
  ],

  commands: {
    'teams/members/update': (context, input) => {
      const { store } = context
      const data = readData(input.data)
      const id = readId(data.teamId)
      const team = demand(context, linkTo('teams', id), 'update')
      const now = Date.now()
      const [added, removed] = [readIds(data.add), readIds(data.remove)]
      for (const person of added)
        if (orgOf(store.read(`personnel/${person}`)) !== orgOf(team))
          throw invalid('Only people of the organization can join its teams.')
      const write = (person: string, role: object | null) =>
        [
          [`${listPath(linkTo('teams', id), 'members')}/${person}`, role],
          [`${listPath(linkTo('personnel', person), 'teams')}/${id}`, role && true],
        ] as const
      store.transaction(() => {
        store.write([
          ...removed.flatMap((person) => write(person, null)),
          ...added.flatMap((person) =>
            write(person, { name: 'Member', dateCreated: now, lastUpdated: now }),
          ),
        ])
        store.touch(channelPath(linkTo('teams', id), 'data'))
      })
    },
  },
}
