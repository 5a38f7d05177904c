/*
 * Runs the path-following calls of FirebaseUtil against a test server, with records and lists of
 * names stored there. The tests share one server, one client and one scope, and their order
 * matters: the last test destroys the scope. Paths change when choose() broadcasts the event that
 * `chosen` names as its trigger. What has to come over the connection is awaited with
 * eventually().
 */
import type angular from 'angular'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startTestServer, type TestServer } from '../../../services/test-server'
import type { SynchronisedArray } from './changing-paths'
import type { FirebaseUtil } from './firebase-util'
import { eventually, startTestClient } from './test-client'

const anyone = () => true

let server: TestServer
let client: Awaited<ReturnType<typeof startTestClient>>
let util: FirebaseUtil
let scope: angular.IScope

beforeAll(async () => {
  const nodes = ['people', 'teams'].map((path) => ({ path, read: anyone, write: anyone }))
  server = await startTestServer({ features: [{ nodes }] })
  server.write({
    people: { a: 1, b: 2, c: 3 },
    teams: { x: { a: true }, y: { a: true, b: true } },
  })
  client = await startTestClient(server, (await server.signUp('Ada Field')).firebaseToken)
  util = client.get('FirebaseUtil')
  scope = client.get('$rootScope').$new()
})
afterAll(async () => {
  await client.close()
  await server.stop()
})

const choose = (id?: string) => client.get('EventBus').broadcast('chosen', { id })
const chosen = { pathParam: ':id', events: { triggerUpdate: 'chosen' } }

it('synchronises the last children of a list', async () => {
  // Of a: 1, b: 2 and c: 3 the limit leaves the last two, hence [2, 3].
  const list = util.syncArray('people', { limit: 2 })
  await eventually(() => expect([...list]).toEqual([2, 3]))
})

it('follows the records that a changing list names', async () => {
  const options = { path: 'people', filter: { path: 'teams/:id', ...chosen } }
  choose('nobody listens')
  const people = util.watchDynamicKeyedObject(options, scope)
  choose('x')
  const found = await people
  await eventually(() => expect({ ...found }).toEqual({ a: 1 }))
  choose('y')
  await eventually(() => expect({ ...found }).toEqual({ a: 1, b: 2 }))
  // The same selection as after 'y', but with the path fixed from the start, so no event is
  // needed.
  const same = util.syncFiltered({ path: 'people', filter: { path: 'teams/y' } }, scope)
  await eventually(() => expect({ ...same }).toEqual({ a: 1, b: 2 }))
})

it('binds a changing path until the scope ends or the key is none', async () => {
  const binding = util.syncDynamic({ path: 'teams/:id', method: 'syncArray', ...chosen }, scope)
  choose('y')
  await eventually(() => expect([...(binding.ref as SynchronisedArray)]).toEqual([true, true]))
  choose('a.b')
  // Checked without waiting: the handler runs within the broadcast and has released the old
  // location by the time it returns.
  expect(binding).toEqual({ $renderedPath: null, ref: null })
  choose('x')
  expect(binding.$renderedPath).toBe('teams/x')
  scope.$destroy()
  expect(binding.ref).toBeNull()
})
