/*
 * Runs scope bindings against a test server and a signed-in client, both shared by all tests.
 * Before each test the data is written again and a new scope is made; `bind` then creates a live
 * object for `people` and binds it to that scope. Updates arrive asynchronously, so expectations
 * that depend on the server are polled with `eventually`.
 */
import type angular from 'angular'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { eventually, startTestClient } from '~/domain/realtime/test-client'
import { startTestServer, type TestServer } from '../../../../services/test-server'
import type { BindingConfig } from './scope-binding'

const anyone = () => true

let server: TestServer
let client: Awaited<ReturnType<typeof startTestClient>>
let scope: angular.IScope & Record<string, unknown>

beforeAll(async () => {
  server = await startTestServer({
    features: [{ nodes: [{ path: 'people', read: anyone, write: anyone }] }],
  })
  client = await startTestClient(server, (await server.signUp('Ada Field')).firebaseToken)
})
afterAll(async () => {
  await client.close()
  await server.stop()
})
beforeEach(() => {
  // The first test leaves a child `c` behind, and the exact lists expected later depend on
  // starting from `a` and `b` alone.
  server.write({ people: { a: { n: 1 }, b: true } })
  scope = client.get('$rootScope').$new() as typeof scope
})

const bind = (config: string | BindingConfig) => {
  const people = new (client.get('FirebaseObjectFactory'))('people')
  return { people, binding: people.$bindToScope(scope, config) }
}

const child = (key: string, members: object) => expect.objectContaining({ $id: key, ...members })

describe('a live object on a scope', () => {
  it('is shown, with a digest after its changes, until the scope ends', async () => {
    const { people } = bind('list')
    const digested = vi.fn()
    // A watch given only a function runs in every digest, which makes digests countable.
    scope.$watch(digested)
    expect(scope.list).toBe(people)
    await eventually(() => expect(people.$size()).toBe(2))
    await eventually(() => expect(digested).toHaveBeenCalled())
    scope.$destroy()
    expect(scope).not.toHaveProperty('list')
    server.write({ 'people/c': true })
    // The live object outlives its binding and still follows the database: `a`, `b` and the new
    // `c` make 3.
    await eventually(() => expect(people.$size()).toBe(3))
  })

  it('is mirrored by a list, on a controller too', async () => {
    // The controller must exist before the binding, which looks up its target once.
    scope.vm = {}
    bind({ property: 'list', asArray: true, controllerAs: 'vm' })
    const expectList = (...list: unknown[]) => eventually(() => expect(scope.vm).toEqual({ list }))
    await expectList(child('a', { n: 1 }), { $id: 'b', $value: true })
    server.write({ 'people/b': false, 'people/a/n': 2 })
    await expectList(child('a', { n: 2 }), { $id: 'b', $value: false })
    // Null removes `a`, and `c` is appended behind the remaining `b`.
    server.write({ 'people/a': null, 'people/c': 5 })
    await expectList({ $id: 'b', $value: false }, { $id: 'c', $value: 5 })
  })

  it('has its list filled anew after a pause', async () => {
    const { binding, people } = bind({ property: 'list', asArray: true })
    await eventually(() => expect(scope.list).toHaveLength(2))
    binding.pause()
    server.write({ 'people/a': null })
    await eventually(() => expect(people.$size()).toBe(1))
    // Pausing stops the list only: the live object is down to 1 child while the list still shows
    // 2.
    expect(scope.list).toHaveLength(2)
    // Resuming starts from an empty list, so the replay does not duplicate `b`.
    binding.resume()
    await eventually(() => expect(scope.list).toEqual([{ $id: 'b', $value: true }]))
  })

  it('needs a scope and a property', () => {
    const message = 'You must pass a config object with property: <scope property name>!'
    expect(() => bind({ asArray: true } as BindingConfig)).toThrow(message)
    expect(() => bind('')).toThrow(message)
    // This comes last because the scope is checked before the property: with this empty scope the
    // earlier calls would fail with the other message.
    scope = {} as typeof scope
    expect(() => bind('list')).toThrow('You must pass a scope to bind to!')
  })
})
