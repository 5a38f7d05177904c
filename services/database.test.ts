// @vitest-environment node
import {
  get,
  limitToLast,
  onChildAdded,
  onChildRemoved,
  onDisconnect,
  orderByChild,
  orderByKey,
  query,
  ref,
  remove,
  runTransaction,
  serverTimestamp,
  set,
  startAfter,
  startAt,
  update,
} from 'firebase/database'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { connect, watch } from './test-client'
import { startTestServer, type TestServer } from './test-server'

/**
 * One server and two devices of the same member serve all tests, so each test has to leave both
 * devices signed in.
 */
let server: TestServer
let ann: Awaited<ReturnType<TestServer['signUp']>>
let phone: ReturnType<typeof connect>
let desk: ReturnType<typeof connect>

beforeAll(async () => {
  server = await startTestServer()
  ann = await server.signUp('Ann Lee')
  phone = connect(server)
  desk = connect(server)
  expect((await phone.signIn(ann.firebaseToken)).uid).toBe(ann.uid)
  await desk.signIn(ann.firebaseToken)
})

afterAll(async () => {
  await phone.close()
  await desk.close()
  await server.stop()
})

/**
 * Each test takes a list name of its own, so what one leaves behind doesn't show up in another.
 */
const place = (list: string) => `users-meta/${ann.uid}/links/${list}`

test('a change on one device reaches the listeners of another as one event', async () => {
  const seen = watch(desk.database, place('projects'))
  // The null shows that the listener is in place. Without this wait the first write could arrive
  // as the initial value, and the count below would be two instead of three.
  await vi.waitFor(() => expect(seen.values).toEqual([null]))

  await set(ref(phone.database, place('projects')), { p1: { name: 'Mast', done: false }, p2: true })
  // Three paths change in one update: one deep inside p1, one removal, one addition. They have to
  // arrive as a single third value.
  await update(ref(phone.database, place('projects')), { 'p1/name': 'Pole', p2: null, p3: true })
  await vi.waitFor(() => expect(seen.values).toHaveLength(3))
  expect(seen.latest()).toEqual({ p1: { name: 'Pole', done: false }, p3: true })

  seen.stop()
  await remove(ref(phone.database, place('projects')))
  // The read is answered after the removal, which gives a listener that was still running time to
  // add a fourth value.
  expect((await get(ref(desk.database, place('projects')))).exists()).toBe(false)
  expect(seen.values).toHaveLength(3)
})

test('the server fills in its own clock', async () => {
  const seen = watch(desk.database, place('milestones'))
  await set(ref(phone.database, place('milestones')), { at: serverTimestamp() })
  // A precision of -4 allows a difference below 10,000 / 2, so five seconds either way.
  await vi.waitFor(() => expect(seen.latest()).toEqual({ at: expect.closeTo(Date.now(), -4) }))
  expect(seen.latest()).toEqual(server.read(place('milestones')))
  seen.stop()
})

test('transactions of two devices at one counter lose nothing', async () => {
  const counter = place('pages/count')
  const increase = ({ database }: typeof phone) =>
    runTransaction(ref(database, counter), (count) => (count ?? 0) + 1.5)
  // Six increases of 1.5 make 9. The devices compete, so an increase worked out from an outdated
  // count has to be run again, or its share would be missing. Halves are exact in binary, which
  // lets toBe compare the sum.
  await Promise.all([phone, desk, phone, desk, phone, desk].map(increase))
  expect(server.read(counter)).toBe(9)
})

test('queries give the first or last children by key or value, and follow changes', async () => {
  const messages = place('conversations')
  const at = (date: number) => ({ date, text: `m${date}` })
  // By date the order is b, c, a, d, so a result ordered by key would be noticed.
  await set(ref(phone.database, messages), { a: at(30), b: at(10), c: at(20), d: at(40) })

  const added: string[] = []
  const removed: string[] = []
  const latest = query(ref(desk.database, messages), orderByChild('date'), limitToLast(2))
  const stops = [
    onChildAdded(latest, ({ key }) => added.push(String(key))),
    onChildRemoved(latest, ({ key }) => removed.push(String(key))),
  ]
  await vi.waitFor(() => expect(added).toEqual(['a', 'd']))
  await set(ref(phone.database, `${messages}/e`), at(35))
  // With e at 35 the last two are e and d, which pushes out a at 30.
  await vi.waitFor(() => expect([added, removed]).toEqual([['a', 'd', 'e'], ['a']]))
  await remove(ref(phone.database, `${messages}/d`))
  // Without d there is room for two again, so a comes back and is reported as added a second time.
  await vi.waitFor(() => expect(added).toEqual(['a', 'd', 'e', 'a']))
  for (const stop of stops) stop()

  const keysOf = async (...constraints: Parameters<typeof query>[1][]) =>
    Object.keys((await get(query(ref(desk.database, messages), ...constraints))).val())
  expect(await keysOf(orderByKey(), startAfter('b'))).toEqual(['c', 'e'])
  // The start is inclusive, so c at 20 belongs to the result. The keys of val() come in key order
  // here, not by date.
  expect(await keysOf(orderByChild('date'), startAt(20))).toEqual(['a', 'c', 'e'])
})

test('what a device left behind is written when its connection is lost', async () => {
  const car = connect(server)
  await car.signIn(ann.firebaseToken)
  const presence = ref(car.database, place('app-state/o1'))
  await set(presence, { project: 'p1' })
  await onDisconnect(presence).set({ left: serverTimestamp() })
  await onDisconnect(ref(car.database, place('app-state/o2'))).set(true)
  // Only the write for o2 is called off; the one for o1 must still happen.
  await onDisconnect(ref(car.database, place('app-state/o2'))).cancel()
  await car.close()
  // The server may notice the lost connection a little later, hence the wait. The whole record is
  // replaced, so project is gone.
  await vi.waitFor(() =>
    expect(server.read(place('app-state'))).toEqual({ o1: { left: expect.any(Number) } }),
  )
})

test('a lost connection comes back with its listeners and its writes', async () => {
  const seen = watch(desk.database, place('tasks'))
  await vi.waitFor(() => expect(seen.values).toEqual([null]))
  server.dropSockets()
  await set(ref(phone.database, place('tasks')), { first: true })
  // The client pauses before it connects again, so this waits longer than the default second, and
  // the test has a longer limit as well.
  await vi.waitFor(() => expect(seen.latest()).toEqual({ first: true }), 5000)
  seen.stop()
}, 10_000)

test('signing out ends what only the member may see, and nothing else', async () => {
  const own = watch(desk.database, `users/${ann.uid}`)
  // This path can be read without signing in, so its listener has to outlive the sign-out.
  const open = watch(desk.database, '_client-version')
  await vi.waitFor(() => expect(own.latest()).toMatchObject({ displayName: 'Ann Lee' }))

  await desk.signOut()
  await vi.waitFor(() => expect(own.errors).toHaveLength(1))
  server.write({ '_client-version/available/web': '9.0.0' })
  await vi.waitFor(() => expect(open.latest()).toMatchObject({ available: { web: '9.0.0' } }))
  await expect(get(ref(desk.database, `users/${ann.uid}`))).rejects.toThrow('Permission denied')

  // The device is shared with the next test, so it gets its member back.
  await desk.signIn(ann.firebaseToken)
  expect((await get(ref(desk.database, `users/${ann.uid}`))).exists()).toBe(true)
  open.stop()
})

test('a thousand changes at once all reach a listener soon', async () => {
  const list = place('tasks-metrics')
  const seen = vi.fn()
  const stop = onChildAdded(ref(desk.database, list), ({ key }) => seen(key))
  for (let i = 0; i < 1000; i++) server.write({ [`${list}/t${i}/readComments`]: i })
  // Children already there when the listener takes hold are reported too, so the count is a
  // thousand however many arrive one by one.
  await vi.waitFor(() => expect(seen).toHaveBeenCalledTimes(1000), 2000)
  stop()
})
