/*
 * Runs the message service against a test server, with the test itself as the responder. A helper
 * sends one request, writes the given responses under its key and collects both the outcome and
 * the notifications.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { eventually, startTestClient } from '~/domain/realtime/test-client'
import { startTestServer, type TestServer } from '../../../services/test-server'

const anyone = () => true

let server: TestServer
let client: Awaited<ReturnType<typeof startTestClient>>

beforeAll(async () => {
  const nodes = ['requests', 'responses'].map((path) => ({ path, read: anyone, write: anyone }))
  server = await startTestServer({ features: [{ nodes }] })
  client = await startTestClient(server, (await server.signUp('Ada Field')).firebaseToken)
})
afterAll(async () => {
  await client.close()
  await server.stop()
})

const exchange = async (responses: object[], timeout?: number) => {
  const notes: unknown[] = []
  const sent = client
    .get('FirebaseMqService')
    .submitRequest({ ask: 1 }, 'requests', 'responses', { timeout })
  sent.then(undefined, undefined, (note: unknown) => notes.push(note))
  // The responses need the key under which the request was stored, so it must have arrived first.
  const requests = await eventually(() => {
    expect(server.read('requests')).not.toBeNull()
    return server.read('requests') as object
  })
  const [key] = Object.keys(requests)
  for (const response of responses) {
    server.write({ [`responses/${key}`]: response })
    // All responses go to the same path, so without a pause one could be overwritten before the
    // client has seen it.
    await new Promise((resolve) => setTimeout(resolve, 20))
  }
  const end = await sent.then(
    (value) => ({ value }),
    (error) => ({ error }),
  )
  // The next exchange takes the first key it finds, which must not be that of an old request.
  server.write({ requests: null })
  return { ...end, notes }
}

it('passes interim responses on, and ends with the first final one', async () => {
  const interim = { progress: 5, statusCode: 0 }
  const final = { statusCode: '200', id: 'n1' }
  // The status "x" is no number and comes without progress, so it is passed over. Status 0 with
  // progress is a notification, and "200" counts as a number and ends the exchange.
  expect(await exchange([{ statusCode: 'x' }, interim, final])).toEqual({
    value: final,
    notes: [interim],
  })
  expect(await exchange([{ statusCode: 404 }])).toEqual({ error: { statusCode: 404 }, notes: [] })
  expect(server.read('responses')).toBeNull()
})

it('gives up when no response comes', async () => {
  // The message gives seconds: 100 ms become 0.1.
  const error = { type: 'timeout', message: 'timed out after 0.1 seconds' }
  expect(await exchange([], 100)).toEqual({ error, notes: [] })
})
