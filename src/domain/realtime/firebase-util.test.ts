/*
 * Tests how paths, writes, keys and doubted connections behave in `FirebaseUtil`. Most tests share
 * one test server and one signed-in client, so what a test stores or refuses there can outlast it,
 * and they use different paths below `notes`. The last tests of a connection build their own
 * `FirebaseUtil` from stubs, because they need fake timers and a connection that falls silent on
 * demand.
 */
import { BehaviorSubject, map } from 'rxjs'
import { afterAll, afterEach, beforeAll, describe, expect, it, vi } from 'vitest'
import { SERVER_TIMESTAMP } from '~/platform/realtime-database'
import { startTestServer, type TestServer } from '../../../services/test-server'
import { FirebaseUtil } from './firebase-util'
import { startTestClient } from './test-client'

const anyone = () => true

let server: TestServer
let util: FirebaseUtil

beforeAll(async () => {
  server = await startTestServer({
    features: [{ nodes: [{ path: 'notes', read: anyone, write: anyone }] }],
  })
  const { firebaseToken } = await server.signUp('Ada Field')
  util = (await startTestClient(server, firebaseToken)).get('FirebaseUtil')
  // Vitest runs a function returned from `beforeAll` once the tests are over.
  return () => server.stop()
})
afterAll(() => server.clearFaults())

describe('a path', () => {
  it('is joined from texts and lists of any depth', () => {
    expect(String(util.firebaseRef())).toBe(`${server.url}/`)
    expect(String(util.firebaseRef('a', ['b', ['c', 'd']]))).toBe(`${server.url}/a/b/c/d`)
  })

  // The position counts within the innermost list: 5 has index 1 in `['c', 5]`, although that list
  // is itself the third argument. `read` joins the path inside its async work, so the same error
  // arrives as a rejection and not as a throw.
  it('refuses what is no text, with its position in its own list', async () => {
    const message = 'Argument 1 to firebaseRef is not a string: 5'
    expect(() => util.firebaseRef('a', 5 as never)).toThrow(message)
    expect(() => util.firebaseRef('a', 'b', ['c', 5 as never])).toThrow(message)
    await expect(util.read(['a', 5 as never])).rejects.toThrow(message)
  })
})

describe('a value to be written', () => {
  const date = new Date(86_400_000)

  // Members whose names begin with `$` go, and so do undefined, functions and NaN, while null,
  // false and 0 stay. The gap in the list turns it into an object with the keys 0 and 2. In
  // `..$[/]#` two dots become commas and five signs become dashes.
  it.each([
    [
      // biome-ignore lint/suspicious/noSparseArray: the gap is the case
      { $id: 1, $$hashKey: 2, 'a.b': ['x', , 'z'], n: null, u: undefined },
      { 'a,b': { 0: 'x', 2: 'z' }, n: null },
    ],
    [{ '..$[/]#': { deep: { $x: 1 } } }, { ',,-----': { deep: {} } }],
    [
      { at: SERVER_TIMESTAMP, date },
      { at: SERVER_TIMESTAMP, date },
    ],
    [
      { f: () => 1, nan: Number.NaN, no: false, zero: 0 },
      { no: false, zero: 0 },
    ],
  ])('is cleaned of what the database cannot hold: %j', (data, clean) => {
    // `toEqual` would overlook a member left behind as undefined; the strict comparison doesn't.
    expect(util.sanitizeObject(data)).toStrictEqual(clean)
  })

  it('arrives with dates as numbers and the time of the server', async () => {
    await util.set('notes/a', { at: SERVER_TIMESTAMP, date, list: [date], text: 'x' })
    const stored = { at: expect.any(Number), date: 86_400_000, list: [86_400_000], text: 'x' }
    expect(await util.read('notes/a')).toEqual(stored)
    // Null removes `at` and `list`, and `date` stays because the update doesn't name it.
    await util.update('notes/a', { at: null, list: null, text: 'y' })
    expect(server.read('notes/a')).toEqual({ date: 86_400_000, text: 'y' })
    await util.remove('notes/a')
    expect(await util.read('notes/a')).toBeNull()
  })

  it('gets a new key, which the caller may have in the data too', async () => {
    const note: { text: string; uid?: string } = { text: 'x' }
    const key = await util.push('notes', note, true)
    // The key is put into the caller's own object before the write, so both the object and the
    // database hold it.
    expect(note.uid).toBe(key)
    expect(server.read(`notes/${key}`)).toEqual({ text: 'x', uid: key })
    expect(await util.push('notes', 'plain', true)).toBeTypeOf('string')
  })

  it('is reported as refused when the database refuses it', async () => {
    server.refuse('notes/closed')
    const refusal = { code: 'PERMISSION_DENIED' }
    // Functions and not promises, so that a request begins after the one before it has been
    // refused, and no rejection is left without a handler.
    for (const use of [
      () => util.set('notes/closed', 1),
      () => util.update('notes/closed', { a: 1 }),
      () => util.remove('notes/closed'),
      () => util.read('notes/closed'),
    ])
      await expect(use()).rejects.toMatchObject(refusal)
  })
})

describe('a connection that may have died unheard', () => {
  afterEach(() => {
    vi.restoreAllMocks()
    vi.useRealTimers()
  })

  const show = (visibilityState: 'hidden' | 'visible') => {
    // The getter changes before the event goes out, so that whoever hears the event reads the new
    // state.
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibilityState)
    document.dispatchEvent(new Event('visibilitychange'))
  }

  it('is doubted when its member comes back after a minute', () => {
    const doubt = vi.spyOn(util, 'doubtConnection').mockResolvedValue()
    // The real functions are kept before they are replaced; otherwise the mock would call itself.
    const clocks = [Date, performance].map((clock) => ({ clock, now: clock.now.bind(clock) }))
    // The clocks leap while the page is hidden. The first absence lasts 50 s, below the limit of
    // 60 s. The second begins with the clocks already 50 s ahead and ends at 120 s, so it lasts 70
    // s and counts.
    const look = (away: number) => {
      show('hidden')
      for (const { clock, now } of clocks)
        vi.spyOn(clock, 'now').mockImplementation(() => now() + away)
      show('visible')
      return doubt.mock.calls.length
    }
    expect(look(50_000)).toBe(0)
    expect(look(120_000)).toBe(1)
  })

  // `tries` holds the calls of `reconnect` just before and just at 10 s of silence.
  it.each([
    { answer: 'a value', tries: [0, 0], ask: async () => null },
    { answer: 'a refusal', tries: [0, 0], ask: () => Promise.reject(new Error('refused')) },
    { answer: 'nothing', tries: [0, 1], ask: () => new Promise(() => {}) },
    { answer: 'nothing, as it is lost', tries: [1, 1], ask: () => new Promise(() => {}) },
  ])('is left only if nothing comes on it for long: $answer', async ({ answer, ask, tries }) => {
    vi.useFakeTimers()
    const isConnected$ = new BehaviorSubject(!answer.includes('lost'))
    const connected = { observe: () => isConnected$.pipe(map((value) => ({ val: () => value }))) }
    const child = (path: string) => (path === '.info/connected' ? connected : { once: ask })
    const reconnect = vi.fn(() => isConnected$.next(false))
    const doubted = new FirebaseUtil(
      { child } as never,
      { reconnect } as never,
      {} as never,
      {} as never,
    )
    // As a report and the end of an outage at the same time do.
    doubted.doubtConnection()
    // With a connection, this starts a second doubt beside the first. When the first timer calls
    // `reconnect`, the stub reports the connection as lost, which ends the second doubt before its
    // own timer fires: one call, not two. Without a connection, both doubts are needless and
    // `reconnect` is called at once.
    doubted.reconnect()
    await vi.advanceTimersByTimeAsync(9999)
    expect(reconnect).toHaveBeenCalledTimes(tries[0] ?? 0)
    await vi.advanceTimersByTimeAsync(1)
    expect(reconnect).toHaveBeenCalledTimes(tries[1] ?? 0)
  })
})

it.each([
  ['a.b', 'A.B.', false, 'A,B,'],
  ['lower case', 'X[1]/$#', true, 'x-1----'],
])('sanitizes a key: %s', (_name, key, lowercase, clean) => {
  expect(util.sanitizeKey(key, lowercase)).toBe(clean)
})

// The function is passed without its object, which works because it doesn't use `this`.
it('tells valid keys from others', () => {
  expect([0, false, 'a-b'].map(util.keyIsValid)).toEqual([true, true, true])
  expect([null, 'a.b', 'a#', {}].map(util.keyIsValid)).toEqual([false, false, false, false])
})
