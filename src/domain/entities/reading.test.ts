/*
 * Checks how records are read, kept in memory and on the device, followed and linked, with real
 * client apps against one test server. The tests share that server and one app, whose instances
 * outlive a test, so most records get a fresh id from `store`. Where a test needs an empty memory
 * but a filled device cache, it flushes the caches with `leavePage` and starts another app on the
 * same server.
 */
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest'
import { type ClubApp, type ClubServer, startClubApp, startClubServer } from './test-club'

let server: ClubServer
let app: ClubApp

// Vitest runs the returned function once all tests are done.
beforeAll(async () => {
  server = await startClubServer()
  app = await startClubApp(server)
  return () => server.stop()
})
// Emptied in place, as the array belongs to the app. This also brings a client back online,
// because `goOffline` is a mock.
afterEach(() => {
  server.clearFaults()
  vi.restoreAllMocks()
  app.reports.length = 0
})

/**
 * Only the answer of `online` changes; the server can still be reached, which the forced read
 * below relies on.
 */
const goOffline = (client = app) =>
  vi.spyOn(client.get('FirebaseConnectionService'), 'online', 'get').mockReturnValue(false)
/**
 * The spy counts calls and still lets them through to the database.
 */
const reads = () => vi.spyOn(app.get('FirebaseUtil'), 'read')

/** Caches reach the device with a delay, at the latest now. */
const leavePage = () => window.dispatchEvent(new Event('pagehide'))

/**
 * Never reset: a repeated id would find the instance of an earlier test in memory.
 */
let count = 0
const store = (record: object = {}) => {
  const id = `p${count++}`
  server.write({ [`players/${id}`]: { name: 'Ada', isShy: false, ...record } })
  return id
}

describe('reading a record', () => {
  it('gives one instance however often it is asked for, with one read', async () => {
    const id = store()
    const read = reads()
    const Player = app.get('PlayerDomain')
    // The second call comes before the first read has ended and must share its promise; the third,
    // further down, is answered from memory.
    const [first, second] = await Promise.all([Player.$get(id), Player.$get(id)])
    expect(first).toMatchObject({ $id: id, name: 'Ada' })
    expect([second, await Player.$get(id)]).toEqual([first, first])
    expect(read).toHaveBeenCalledOnce()
  })

  it('gives null for a missing one, and refuses what is no id', async () => {
    const Player = app.get('PlayerDomain')
    expect(await Player.$get('nobody')).toBeNull()
    // A bad id throws at the call, before there is a promise, so the calls are wrapped in
    // functions.
    expect(() => Player.$get('')).toThrow('you must specify an id to retrieve')
    expect(() => Player.$get('p1/links')).toThrow('is not the id of a record')
  })

  it('works offline for what the device has seen, and rejects at once for the rest', async () => {
    const known = store()
    const unknown = store()
    await app.get('PlayerDomain').$get(known)
    leavePage()

    // The new app has nothing in memory, so `known` can only come from the device, and `unknown`
    // from nowhere unless the read is forced.
    const restarted = await startClubApp(server)
    goOffline(restarted)
    const Player = restarted.get('PlayerDomain')
    expect(await Player.$get(known)).toMatchObject({ name: 'Ada' })
    await expect(Player.$get(unknown)).rejects.toBe(
      'AbstractDomainClass.$get Client is offline and retrieval failed',
    )
    expect(await Player.$get(unknown, true)).toMatchObject({ name: 'Ada' })
  })

  // The mocked read never settles. If the second `$get` joined the first one, still pending from
  // when the client was online, the test would hang until its timeout.
  it('rejects offline also while an earlier read waits for the connection', async () => {
    vi.spyOn(app.get('FirebaseUtil'), 'read').mockReturnValue(new Promise(() => {}) as never)
    const id = store()
    app.get('PlayerDomain').$get(id)
    goOffline()
    await expect(app.get('PlayerDomain').$get(id)).rejects.toMatch('offline')
  })

  // A stored key named like a method must not replace it, while an undeclared field such as
  // `extra` is kept.
  it('takes no operation from a stored record', async () => {
    const player = await app.get('PlayerDomain').$get(store({ toString: 'x', extra: 2 }))
    expect([String(player), player]).toEqual(['Ada', expect.objectContaining({ extra: 2 })])
  })
})

describe('an instance', () => {
  it('follows its record, while what was edited stays edited', async () => {
    const player = await app.get('PlayerDomain').$get(store())
    if (!player) throw new Error('missing')
    const updates = vi.fn()
    player.$on('update', updates)
    // Edited before the server's write, so that the incoming 5 meets an unsaved 30: the edit stays
    // on top and 5 becomes the original value, to which `$revert` returns.
    player.age = 30
    server.write({ [`players/${player.$id}`]: { name: 'Ada Field', age: 5, isShy: true } })
    await vi.waitFor(() => expect(player).toMatchObject({ name: 'Ada Field', isShy: true }))
    expect([player.age, player.$getOriginalValue('age')]).toEqual([30, 5])
    expect(updates).toHaveBeenLastCalledWith(player)
    player.$revert('age')
    expect([player.age, player.$isDirty()]).toEqual([5, false])
  })

  it('ends with its record', async () => {
    const Player = app.get('PlayerDomain')
    const player = await Player.$get(store())
    server.write({ [`players/${player?.$id}`]: null })
    // The removal arrives through the listener, so the instance can't know of it yet.
    expect(player?.$isGone()).toBe(false)
    await vi.waitFor(() => expect(player?.$isGone()).toBe(true))
    expect(player?.name).toBeNull()
    // Shows that neither memory nor the device cache still offers the removed record.
    expect(await Player.$get(player?.$id as string)).toBeNull()
  })

  it('is told to every subscriber at once and after each update', async () => {
    const player = await app.get('PlayerDomain').$get(store())
    const seen = vi.fn()
    const subscription = player?.$observe().subscribe(seen)
    // Counted with no wait in between: subscribing and `$update` both tell the subscriber before
    // they return.
    expect(seen).toHaveBeenCalledTimes(1)
    player?.$update({ name: 'Next' })
    expect(seen.mock.calls).toEqual([[player], [player]])
    subscription?.unsubscribe()
    player?.$update({ name: 'Last' })
    expect(seen).toHaveBeenCalledTimes(2)
  })
})

describe('a class', () => {
  it('is typed by its declaration', async () => {
    const player = app.get('PlayerDomain').$factory.create({ name: 'Ada', scores: [1] })
    const texts: string[] = [player.name, player.name.toUpperCase()]
    const first: number | undefined = player.scores?.[0]
    const club: string | undefined = player.club?.name
    expect([texts, first, club]).toEqual([['Ada', 'ADA'], 1, undefined])
    // @ts-expect-error: a name is a text
    player.name = 5
    // @ts-expect-error: a field that may be empty needs a look first
    expect(() => player.age.toFixed()).toThrow()
    // @ts-expect-error: only link fields hold links
    expect(() => player.$getLink('name')).toThrow()
    // @ts-expect-error: clubs have no such list
    expect(app.get('ClubDomain').$getTrainersList).toBeUndefined()
  })
})

describe('a field that links to a record', () => {
  it('reads as the record once it is there', async () => {
    server.write({ 'clubs/c1': { name: 'Roofers' } })
    const id = store({ club: { id: 'c1', collection: 'clubs' } })
    const player = await app.get('PlayerDomain').$get(id)
    // The link can be read before its record has been loaded.
    expect(player?.$getLink('club')).toEqual({ id: 'c1', collection: 'clubs' })
    await player?.$loaded()
    expect(player?.club?.name).toBe('Roofers')
    expect(await player?.$getDomainLink('club')).toBe(player?.club)
  })

  it('reads a missing record once, however often a screen looks', async () => {
    const player = await app
      .get('PlayerDomain')
      .$get(store({ club: { id: 'gone', collection: 'clubs' } }))
    await player?.$loaded()
    // The spy starts after `$loaded`, so that the first, permitted read isn't counted.
    const read = reads()
    for (let look = 0; look < 5; look++) {
      expect(player?.club).toBeNull()
      // A read reaches the database only after a promise step, so each round gives it time to show
      // up. Five rounds stay far below the 30 seconds after which `LinkedRecords` may ask again.
      await new Promise((resolve) => setTimeout(resolve))
    }
    expect(read).not.toHaveBeenCalled()
  })

  it('may be part of a ring', async () => {
    // Each record names the other, here by a bare id instead of an object with id and collection.
    server.write({
      'players/a': { name: 'A', friend: 'b' },
      'players/b': { name: 'B', friend: 'a' },
    })
    const first = await startClubApp(server)
    await first.get('PlayerDomain').$get('a')
    await first.get('PlayerDomain').$get('b')
    leavePage()
    // Both records now come from the device. Each instance must be in memory before its link is
    // followed, else the ring would not close on the same `a`.
    const again = await startClubApp(server)
    const a = await again.get('PlayerDomain').$get('a')
    await a?.$loaded()
    expect(a?.friend?.friend).toBe(a)
  })

  it('keeps a link into a collection without a class, reads as null and says so once', async () => {
    const link = { id: 'x', collection: 'unknown' }
    // Two records with the same unknown collection, as the report is made once for a collection
    // and not once for a record. No other test here may link to `unknown`, or the shared app would
    // have reported it already.
    const players = [store({ target: link }), store({ target: link })]
    const [player] = await Promise.all(players.map((id) => app.get('PlayerDomain').$get(id)))
    expect([player?.target, player?.$getLink('target')]).toEqual([null, link])
    await player?.$loaded()
    expect(app.reports).toHaveLength(1)
  })
})
