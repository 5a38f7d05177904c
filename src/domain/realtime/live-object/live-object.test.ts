/*
 * Runs live objects in a test client against a test server and compares their children, events and
 * cached records with what was written there. The server and its token serve the whole run, while
 * storage, faults, data and client are renewed before each test, so the tests depend on running
 * one after another. Answers arrive at their own time, hence the waiting by eventually; checks
 * without a wait after a restart are meant to see what the device knew by itself.
 */
import { firstValueFrom, map } from 'rxjs'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it } from 'vitest'
import { ObservableArray } from '~/domain/realtime/observable-array'
import { eventually, startTestClient } from '~/domain/realtime/test-client'
import { startTestServer, type TestServer } from '../../../../services/test-server'
import { childrenOf, type LiveObject } from './types'
import { whenFilled } from './when-filled'

type Client = Awaited<ReturnType<typeof startTestClient>>

/**
 * Reading and writing both take a user id that is not empty, so signing out loses the access to
 * these nodes.
 */
const member = ({ uid }: { uid: string }) => uid !== ''
const nodes = ['members', 'people'].map((path) => ({ path, read: member, write: member }))

let server: TestServer
let token: string
let client: Client

beforeAll(async () => {
  server = await startTestServer({ features: [{ nodes }] })
  token = (await server.signUp('Ada Field')).firebaseToken
})
afterAll(() => server.stop())
beforeEach(async () => {
  localStorage.clear()
  // The server outlives a test, so a refusal set by one would otherwise reach the next.
  server.clearFaults()
  server.write({ members: null, people: null })
  client = await startTestClient(server, token)
})
afterEach(() => leave())

const follow = <Child = unknown>(config: object | string = 'people') => {
  // Looked up on each call, because restart puts another client in place of the one before.
  const LiveObject = client.get('FirebaseObjectFactory')
  return new LiveObject<Child>(config as string)
}

const roles = (people: LiveObject) =>
  childrenOf(people as LiveObject<{ role?: string }>).map(({ role }) => role)

/** Each event as "name key"; the whole value as "value", with the key when one child caused it. */
const record = (object: LiveObject) => {
  const events: string[] = []
  object.$on('child_added', (_child, key) => events.push(`added ${key}`))
  object.$on('child_changed', (_child, _old, key) => events.push(`changed ${key}`))
  object.$on('child_removed', (_old, key) => events.push(`removed ${key}`))
  object.$on('value', (_object, _child, _old, key) => events.push(`value ${key ?? ''}`.trim()))
  // Listening for "value" or "child_added" tells the present state at once. Emptying the list
  // drops that, so what remains came after the call.
  events.length = 0
  return events
}

const cacheOf = (path: string) => client.get('$persistentCacheFactory').get(`${server.url}/${path}`)

/** As a closing page does: nothing of it is stored later on. */
const leave = async () => {
  await client.close()
  // Written out by hand, so that the next client finds the records in storage. A path that was not
  // followed may have no cache.
  for (const path of ['people', 'members']) cacheOf(path)?.flush?.()
}

const restart = async () => {
  await leave()
  client = await startTestClient(server, token)
}

describe('a live object', () => {
  it('tells every change of the database by child and as a whole', async () => {
    const people = follow()
    const events = record(people)
    // An empty location raises an event for the whole too; waiting for it keeps it out of the
    // first round below.
    await eventually(() => expect(events).toEqual(['value']))
    for (const [change, told] of [
      [{ 'people/a': { name: 'Ann' } }, ['added a', 'value']],
      [{ 'people/b': 5 }, ['added b', 'value']],
      [{ 'people/a/name': 'Anna' }, ['changed a', 'value a', 'value']],
      [{ 'people/b': null }, ['removed b', 'value b', 'value']],
    ] as const) {
      // Emptied before the write, so that each round compares the events of its own change alone.
      // A changed or removed child raises "value" with its key and then the whole raises one
      // without; an added child raises only the latter.
      events.length = 0
      server.write(change)
      await eventually(() => expect(events).toEqual(told))
    }
    // Spreading shows own enumerable properties, which are the children alone. A record carries
    // $id and $ref beside its data.
    expect({ ...people }).toEqual({ a: { name: 'Anna', $id: 'a', $ref: expect.any(Function) } })
    expect(people.$size()).toBe(1)
  })

  it('shows what the device knows at once, and then what changed while the app was closed', async () => {
    server.write({ people: { m1: { role: 'A' }, m2: { role: 'A' }, old: true } })
    const first = follow()
    await eventually(() => expect(first.$size()).toBe(3))
    await restart()

    // Written before the new object exists, so it starts from the cached state and has to learn of
    // both changes from the database.
    server.write({ 'people/m1/role': 'B', 'people/old': null })
    const people = follow<{ role: string }>()
    const events = record(people)
    // Read without waiting, so these are the cached children. The third is the plain value true,
    // which has no role.
    expect(roles(people)).toEqual(['A', 'A', undefined])
    expect(await people.$loaded()).toBe(people)
    await eventually(() => expect(roles(people)).toEqual(['B', 'A']))
    // The unchanged "m2" raises nothing, and a single event for the whole closes the round.
    expect(events).toEqual(['removed old', 'value old', 'changed m1', 'value m1', 'value'])
    await restart()

    // With the location refused, the roles below can come only from the cache, which must
    // therefore hold "B" and no longer "old".
    server.refuse('people')
    expect(roles(follow())).toEqual(['B', 'A'])
  })

  it('keeps its children through a refusal and a lost network, and is right again after them', async () => {
    server.write({ people: { a: 1 } })
    const people = follow()
    await eventually(() => expect({ ...people }).toEqual({ a: 1 }))

    server.refuse('people')
    server.write({ 'people/b': 2 })
    await eventually(() => expect(client.reports).toHaveLength(1))
    server.write({ 'people/a': null })
    // That nothing happens cannot be awaited as a condition, so a wrong removal of "a" gets 300 ms
    // to show itself.
    await new Promise((resolve) => setTimeout(resolve, 300))
    expect(client.reports).toEqual([
      [expect.objectContaining({ code: 'PERMISSION_DENIED' }), 'FirebaseObject Listener Cancelled'],
    ])
    expect({ ...people }).toEqual({ a: 1 })
    server.clearFaults()
    // Neither the removal of "a" nor the new "b" was seen during the refusal; both are caught up
    // on without a new live object.
    await eventually(() => expect({ ...people }).toEqual({ b: 2 }))

    server.dropSockets()
    server.write({ people: { b: 3, c: 4 } })
    await eventually(() => expect({ ...people }).toEqual({ b: 3, c: 4 }))
  })

  it('catches up when the member signs in again', async () => {
    server.write({ people: { a: 1 } })
    const people = follow()
    await eventually(() => expect({ ...people }).toEqual({ a: 1 }))
    await client.signOut()
    // The report shows that the listener has lost its access, so the write that follows falls into
    // the time without it.
    await eventually(() => expect(client.reports).toHaveLength(1))
    server.write({ people: { b: 2 } })
    await client.signIn(token)
    await eventually(() => expect({ ...people }).toEqual({ b: 2 }))
  })

  it('updates an instance in place, ends it with its record, and survives a bad record', async () => {
    class Person {
      updates: unknown[] = []
      isOver = false
      constructor(readonly record: { name?: string }) {
        if (!record.name) throw new Error('A person without a name')
      }
      $update(next: unknown) {
        this.updates.push(next)
      }
      $destroy() {
        this.isOver = true
      }
    }
    // The constructor throws for "a", which has no name. The error is reported and "b" is still
    // built.
    server.write({ people: { a: { age: 1 }, b: { name: 'Bo' } } })
    const people = follow<Person>({ path: 'people', $constructor: Person })
    await eventually(() => expect(Object.keys(people)).toEqual(['b']))
    expect(client.reports).toEqual([[new Error('A person without a name'), expect.any(String)]])

    const [bo] = childrenOf(people)
    server.write({ 'people/b/name': 'Bob' })
    await eventually(() => expect(bo?.updates).toEqual([{ name: 'Bob' }]))
    // The same instance must still be there: a child with $update is handed the new value and not
    // built again.
    expect(childrenOf(people)).toEqual([bo])
    // One write ends "b" and gives "a" the name it lacked, so "a" can now be built for the first
    // time.
    server.write({ 'people/b': null, 'people/a/name': 'Ann' })
    await eventually(() => expect(Object.keys(people)).toEqual(['a']))
    expect(bo?.isOver).toBe(true)
  })

  it('leaves the cached records alone when a screen edits its children', async () => {
    server.write({ people: { a: { tags: ['x'] } } })
    const people = follow<{ tags: string[] }>()
    await eventually(() => expect(people.$size()).toBe(1))
    // The child was built from a copy of the raw value, so the added tag must not turn up in the
    // cache.
    childrenOf(people)[0]?.tags.push('y')
    expect(cacheOf('people')?.get('a')).toEqual({ tags: ['x'] })
  })

  it('says nothing more once it is destroyed', async () => {
    server.write({ people: { a: 1 } })
    const people = follow()
    // A second object on the same location serves as the measure: once it holds two children, the
    // write has arrived, and the silence of the first one means something.
    const other = follow()
    await eventually(() => expect(people.$size()).toBe(1))
    const events = record(people)
    people.$destroy()
    server.write({ 'people/b': 2 })
    await eventually(() => expect(other.$size()).toBe(2))
    // Destroying ends the events but leaves the children that were there.
    expect([events, { ...people }]).toEqual([[], { a: 1 }])
  })

  it.each([
    ['', 'The relative path string cannot be empty!'],
    [null, 'The argument must be a relative path string, a Firebase reference, or a configuration'],
    [{ path: 'a', ref: {} }, 'Cannot define both path and ref properties.'],
    [{ path: 5 }, 'The path property must be a string and cannot be empty!'],
    [{ ref: {} }, 'The ref property must be a valid Firebase object!'],
    [{ path: '' }, 'The config object must contain a relative path in the ".path" property'],
    [{ path: 'a', factory: 5 }, 'The provided factory be an object!'],
  ])('refuses the configuration %j', (config, message) => {
    // A string given to toThrow needs to be only a part of the message, which is why some messages
    // in the table are cut short.
    expect(() => follow(config as string)).toThrow(`FirebaseObject: ${message}`)
  })

  it('refuses an event that does not exist', () => {
    const message = 'FirebaseObject.$on: called with invalid event type foo'
    expect(() => follow().$on('foo' as 'value', () => {})).toThrow(message)
  })
})

describe('a filtered live object', () => {
  it('holds the records that a list names, as they are written and as the list changes', async () => {
    // "b" is named but has no record yet, and "c" has a record but is not named, so only "a" may
    // appear at first.
    server.write({ members: { a: true, b: true }, people: { a: { n: 1 }, c: { n: 3 } } })
    const people = follow({ path: 'people', filters: [follow('members')] })
    const events = record(people)
    await eventually(() => expect(events).toEqual(['added a', 'value a']))
    server.write({ 'people/b': { n: 2 } })
    await eventually(() => expect(Object.keys(people)).toEqual(['a', 'b']))
    events.length = 0
    server.write({ 'members/a': null })
    await eventually(() => expect(events.slice(0, 2)).toEqual(['removed a', 'value a']))
    // Losing its name takes the child out of the object, while the record stays both in the
    // database and in the cache.
    expect([server.read('people/a'), cacheOf('people')?.get('a')]).toEqual([{ n: 1 }, { n: 1 }])
    server.write({ 'members/c': true })
    await eventually(() => expect(Object.keys(people)).toEqual(['b', 'c']))
  })

  it('shows all known records with one event, and loads without a value', async () => {
    server.write({ members: { a: true, b: true }, people: { a: { n: 1 }, b: { n: 2 } } })
    const first = follow({ path: 'people', filters: [follow('members')] })
    await eventually(() => expect(first.$size()).toBe(2))
    expect(await first.$loaded()).toBe(first)
    await restart()

    const people = follow({ path: 'people', filters: [follow('members')] })
    // No wait here: the cached list names both keys and the cached records fill them.
    expect(Object.keys(people)).toEqual(['a', 'b'])
    let isFilled = false
    whenFilled(people).subscribe(() => {
      isFilled = true
    })
    // The subscriber must have been called during subscribe itself, as nothing has been awaited
    // since.
    expect(isFilled).toBe(true)
    // Both records came from the cache, so no key was pending and nothing reported loading. The
    // promise ends by its time limit, which gives undefined.
    expect(await people.$loaded()).toBeUndefined()
  })

  it('is filled at once when the database has nothing, and never before its first records', async () => {
    const filled = (people: LiveObject) =>
      firstValueFrom(whenFilled(people).pipe(map((object) => object.$size())))
    const start = Date.now()
    const named = () => follow({ path: 'people', filters: [follow('members')] })
    expect([await filled(follow('people')), await filled(named())]).toEqual([0, 0])
    server.write({ members: { a: true }, people: { a: 1 } })
    expect([await filled(follow('people')), await filled(named())]).toEqual([1, 1])
    // Staying below the 2500 ms of the load limit shows that none of the four waits ran into it.
    expect(Date.now() - start).toBeLessThan(2500)
  })

  it('takes a refused record out, and brings it back when it may be read', async () => {
    server.write({ members: { a: true, b: true }, people: { a: 1, b: 2 } })
    server.refuse('people/a')
    const people = follow({ path: 'people', filters: [follow('members')] })
    await eventually(() => expect({ ...people }).toEqual({ b: 2 }))
    server.clearFaults()
    await eventually(() => expect({ ...people }).toEqual({ a: 1, b: 2 }))
    server.refuse('people/a')
    server.write({ 'people/a': 3 })
    await eventually(() => expect({ ...people }).toEqual({ b: 2 }))
    // A refused record also leaves the cache, unlike one whose key is merely no longer named.
    expect(cacheOf('people')?.get('a')).toBeUndefined()
  })

  it('follows plain and observable lists of keys until no filter names a key any more', async () => {
    server.write({ people: { a: 1, b: 2, c: 3 } })
    const keys = new ObservableArray(['a', 'b'])
    // "b" is named by both lists, so it has to survive its removal from one of them.
    const people = follow({ path: 'people', filters: [['b'], keys] })
    expect(await people.$loaded()).toBe(people)
    expect({ ...people }).toEqual({ a: 1, b: 2 })
    keys.set(0, 'c')
    // Takes "b" off the observable list, which leaves ["c"]; the plain list still names "b".
    keys.pop()
    await eventually(() => expect({ ...people }).toEqual({ b: 2, c: 3 }))
    const id = people.$addFilter(['a'])
    await eventually(() => expect(people.$size()).toBe(3))
    people.$removeFilter(id)
    // Letting go needs no answer from the database, so the result is there at once.
    expect({ ...people }).toEqual({ b: 2, c: 3 })
  })

  it('follows the whole location once its last filter is gone', async () => {
    server.write({ people: { a: 1, b: 2 } })
    const people = follow('people')
    // The object began with the whole location; its first filter narrows it to "a".
    const id = people.$addFilter(['a'])
    await eventually(() => expect({ ...people }).toEqual({ a: 1 }))
    people.$removeFilter(id)
    await eventually(() => expect({ ...people }).toEqual({ a: 1, b: 2 }))
  })

  it.each([
    [null, '%s is not a valid filter!'],
    [5, '%s is unsupported!'],
  ])('refuses %j as a filter', (filter, message) => {
    expect(() => follow().$addFilter(filter as never)).toThrow(message)
  })
})
