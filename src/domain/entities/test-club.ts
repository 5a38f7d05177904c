/*
 * Defines four small domain classes that refer to one another, registers them as an AngularJS
 * module, and starts a server and clients that work with them. The classes name each other by
 * string, so they can be declared in any order and are matched by their registered names. A test
 * starts the server first and hands it to each app it opens. Every app signs up a member of its
 * own there and is returned once its domain classes have loaded.
 */
import angular from 'angular'
import { startTestClient } from '~/domain/realtime/test-client'
import { startTestServer } from '../../../services/test-server'
import {
  type DomainProvider,
  domainClass,
  domainModule,
  json,
  relationClass,
  type ServiceOf,
} from '.'

/**
 * Has three collections of the same player class, each formed differently: `members` goes through
 * the relation class, while `players` and `shyPlayers` name the `club` field of the player.
 * `shyPlayers` also names the boolean `isShy`, which is false by default.
 */
const ClubDomainProvider = domainClass({
  className: 'ClubDomain',
  collection: 'clubs',
  fields: {
    name: { type: 'string' },
    ground: { type: 'LinkedDocument', domainClass: 'GroundDomain' },
    members: {
      type: 'DomainCollection',
      domainClass: 'PlayerDomain',
      relationClass: 'MembershipDomain',
    },
    players: { type: 'DomainCollection', domainClass: 'PlayerDomain', link: 'club' },
    shyPlayers: {
      type: 'DomainCollection',
      domainClass: 'PlayerDomain',
      link: 'club',
      onlyWhen: 'isShy',
    },
  },
})

/**
 * Covers the variants of a field: nullable, limited, with a default, stored as JSON. `target`
 * names no domain class, unlike `club` and `friend`. The last argument extends the generated base
 * class with methods.
 */
const PlayerDomainProvider = domainClass(
  {
    className: 'PlayerDomain',
    collection: 'players',
    fields: {
      name: { type: 'string' },
      age: { type: 'number', nullable: true, max: 99 },
      isShy: { type: 'boolean', defaultValue: false },
      scores: json<number[]>({ nullable: true, stringify: true }),
      club: { type: 'Domain', domainClass: 'ClubDomain', nullable: true },
      target: { type: 'Domain', nullable: true },
      friend: { type: 'Domain', domainClass: 'PlayerDomain', simpleLink: true, nullable: true },
      dateCreated: { type: 'Date' },
      lastUpdated: { type: 'Date' },
    },
  },
  [],
  (Base) =>
    class PlayerDomain extends Base {
      override toString() {
        return this.name
      }
    },
)

const GroundDomainProvider = domainClass({
  className: 'GroundDomain',
  collection: 'grounds',
  fields: { size: { type: 'number', defaultValue: 0 } },
})

const MembershipDomainProvider = relationClass({
  className: 'MembershipDomain',
  fields: { since: { type: 'number', defaultValue: 0 } },
})

declare module '~/platform/services' {
  interface Services {
    ClubDomain: ServiceOf<typeof ClubDomainProvider>
    GroundDomain: ServiceOf<typeof GroundDomainProvider>
    PlayerDomain: ServiceOf<typeof PlayerDomainProvider>
    MembershipDomain: ServiceOf<typeof MembershipDomainProvider>
  }
}

/**
 * The names here must equal the `domainClass` strings above and the keys of `Services`.
 */
const clubs = angular
  .module('test.clubs', [domainModule])
  .provider('ClubDomain', ClubDomainProvider)
  .provider('GroundDomain', GroundDomainProvider)
  .provider('PlayerDomain', PlayerDomainProvider)
  .provider('MembershipDomain', MembershipDomainProvider)
  .config([
    '$domainProvider',
    ($domainProvider: DomainProvider) => {
      $domainProvider.setUserDomainName('UserDomain')
    },
  ]).name

export type ClubServer = Awaited<ReturnType<typeof startClubServer>>
export type ClubApp = Awaited<ReturnType<typeof startClubApp>>

const anyone = () => true
const open = (path: string) => ({ path, read: anyone, write: anyone })

/**
 * Each name opens two nodes, such as `clubs` and `clubs-meta`. The last two have no class here, so
 * a test that uses them brings one in `modules`.
 */
const COLLECTIONS = ['clubs', 'players', 'grounds', 'trophies', 'cups']

/** A server on which every member may change the records of the tests. */
export const startClubServer = () =>
  startTestServer({
    features: [{ nodes: COLLECTIONS.flatMap((name) => [open(name), open(`${name}-meta`)]) }],
  })

/**
 * Counts on over all apps of a test file, so that two apps on one server belong to different
 * members, such as "Member 0" and "Member 1".
 */
let members = 0

/** One run of the app that knows the classes of clubs and players. */
export async function startClubApp(server: ClubServer, modules: string[] = []) {
  const { firebaseToken } = await server.signUp(`Member ${members++}`)
  const client = await startTestClient(server, firebaseToken, [clubs, ...modules])
  await client.get('DomainBootstrapper').loaded()
  return client
}
