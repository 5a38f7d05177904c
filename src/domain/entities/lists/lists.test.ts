/*
 * Runs the list operations of clubs, players and memberships against a test server, and checks
 * both what callers receive and what is stored under `clubs-meta`. All tests share one server and
 * one app, so their order matters: the membership of p1 is first read with 1999, then changed to
 * 2001 and 2010, and finally deleted. Tests that add entries to other lists take them out again.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest'
import type { HeldConstraint } from '~/domain/entities/fields/constraints'
import {
  type ClubApp,
  type ClubServer,
  startClubApp,
  startClubServer,
} from '~/domain/entities/test-club'
import { childrenOf } from '~/domain/realtime'

let server: ClubServer
let app: ClubApp

beforeAll(async () => {
  server = await startClubServer()
  app = await startClubApp(server)
  server.write({
    'players/p1': { name: 'Ada' },
    'players/p2': { name: 'Ben' },
    'clubs/c1': { name: 'Roofers' },
    'clubs-meta/c1/links/players': { p1: true },
    'clubs-meta/c1/links/members': { p1: { since: 1999 }, p2: true },
  })
  // Vitest runs a function returned from `beforeAll` once the tests are over.
  return () => server.stop()
})

const links = (list: string) => server.read(`clubs-meta/c1/links/${list}`)

describe('the entries of a list', () => {
  it('are added with a value and removed, by id or by instance', async () => {
    const Club = app.get('ClubDomain')
    const ben = await app.get('PlayerDomain').$get('p2')
    await Club.$addToShyPlayers('c1', ben as object as { $id: string })
    await Club.$addToShyPlayers('c1', 'p1', { since: 5 })
    // The entry added without a value is stored as true, the other one keeps its record.
    expect(links('shy-players')).toEqual({ p2: true, p1: { since: 5 } })
    await Club.$removeFromShyPlayers('c1', 'p1')
    await Club.$removeFromShyPlayers('c1', 'p2')
    // The realtime database keeps no empty nodes, so removing the last entry makes the whole list
    // read as null.
    expect(links('shy-players')).toBeNull()
    expect(await Club.$getAllShyPlayersRelations('c1')).toBeNull()
  })

  it.each([[''], [null], [5], ['p1/since']])(
    'are safe from a change that names none of them: %j',
    (id) => {
      const Club = app.get('ClubDomain')
      // The path is checked before any promise exists, so the call itself throws and has to be
      // wrapped in a function. An empty id would otherwise name the whole list, and "p1/since" a
      // place inside an entry.
      expect(() => Club.$addToPlayers('c1', id as string)).toThrow()
      expect(() => Club.$removeFromPlayers('c1', id as string)).toThrow()
      expect(() => Club.$removeFromPlayers(id as string, 'p1')).toThrow()
      expect(links('players')).toEqual({ p1: true })
    },
  )

  it('can be watched in all lists at once as they are added', async () => {
    const seen: unknown[] = []
    const { collectionClass } = app.get('ClubDomain').$constraints.players as HeldConstraint
    // Every collection shares the one `addItem` function, so an interceptor hung on the players
    // list also sees additions to shy-players. It stays in place for the tests that follow.
    collectionClass?.addItem.addInterceptor('before', function (...given) {
      seen.push([this.$$listName, ...given])
    })
    await app.get('ClubDomain').$addToShyPlayers('c1', 'p2')
    // No value was given, so the interceptor sees two arguments after the list's name; the default
    // of true is applied only inside the operation.
    expect(seen).toEqual([['shy-players', 'c1', 'p2']])
    await app.get('ClubDomain').$removeFromShyPlayers('c1', 'p2')
  })

  it('read as records of the relation class', async () => {
    const club = await app.get('ClubDomain').$get('c1')
    expect(await club?.$getMembersRelation('p1')).toMatchObject({ $id: 'p1', since: 1999 })
    expect(await club?.$getMembersRelation('p3')).toBeNull()
    // The entry of p2 is stored as true, which has no fields to copy, so its relation carries
    // little more than its `$id`.
    expect(await club?.members.getAllRelations()).toMatchObject({ p1: { since: 1999 }, p2: {} })
    expect(await club?.$getFirstMembersItem()).toMatchObject({ name: 'Ada' })
  })
})

describe('the listed records', () => {
  it('are followed by one live list for all screens', async () => {
    const Club = app.get('ClubDomain')
    const list = Club.$getPlayersList('c1')
    // Both calls lead to the path of the same list, and live lists are kept by path, so the very
    // same object comes back.
    expect((await Club.$get('c1'))?.players.getItems()).toBe(list)
    await vi.waitFor(() => expect(childrenOf(list)).toMatchObject([{ name: 'Ada' }]))
    expect(childrenOf(list)[0]).toBe(await app.get('PlayerDomain').$get('p1'))

    await Club.$addToPlayers('c1', 'p2')
    await vi.waitFor(() => expect(childrenOf(list).map(String)).toEqual(['Ada', 'Ben']))
    await Club.$removeFromPlayers('c1', 'p2')
    // The change reaches the live list through its stream, possibly after the removal has
    // resolved, hence the waiting.
    await vi.waitFor(() => expect(list.$size()).toBe(1))
  })

  it('can be read at once', async () => {
    const club = await app.get('ClubDomain').$get('c1')
    expect(await club?.$getAllPlayersList()).toMatchObject({ p1: { name: 'Ada' } })
  })
})

describe('a relation', () => {
  // The order is linked record, owner, owner's collection, list: these four stand for
  // `clubs-meta/c1/links/members/p1`.
  const address = ['p1', 'c1', 'clubs', 'members'] as const

  it('is one instance for each link, brought up to date by each read', async () => {
    const Membership = app.get('MembershipDomain')
    const first = await Membership.$get(...address)
    // Writing on the server goes round the app, so only the next read can bring the new year into
    // the instance that `first` already holds.
    server.write({ 'clubs-meta/c1/links/members/p1/since': 2001 })
    expect(await Membership.$get(...address)).toBe(first)
    expect(first?.since).toBe(2001)
    expect(await Membership.$get('nobody', 'c1', 'clubs', 'members')).toBeNull()
  })

  it('saves its changes, and is then as the database has it', async () => {
    const membership = await app.get('MembershipDomain').$get(...address)
    if (!membership) throw new Error('missing')
    membership.since = 2010
    await membership.$save()
    expect([links('members'), membership.$serialize()]).toMatchObject([{ p1: { since: 2010 } }, {}])
    // An empty object in `toMatchObject` accepts any object, so the line above proves nothing
    // about leftover fields; counting the keys does.
    expect(Object.keys(membership.$serialize())).toEqual([])
    await membership.$delete()
    expect(links('members')).toEqual({ p2: true })
  })

  it('is not written when it does not know its list', async () => {
    // Only the linked id is given here. Without an owner and a list no full path can be formed,
    // and the save rejects instead of writing elsewhere.
    const bare = app.get('MembershipDomain').$factory.create({ $id: 'p9', since: 1 })
    await expect(bare.$save()).rejects.toThrow('does not name one link')
  })
})
