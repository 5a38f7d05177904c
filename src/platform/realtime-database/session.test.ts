import { afterEach, beforeEach, expect, it } from 'vitest'
import { startTestServer, type TestServer } from '../../../services/test-server'
import { openRealtimeDatabase, type RealtimeDatabase } from '.'

let server: TestServer
let database: RealtimeDatabase

beforeEach(async () => {
  server = await startTestServer()
  database = openRealtimeDatabase(server.url)
})
afterEach(async () => {
  await database.close()
  await server.stop()
})

const loseNetworkOnce = () =>
  server.addFault({ path: '/identitytoolkit.googleapis.com', isCut: true })

it('signs in, waiting for the network where there is none', async () => {
  const { uid, firebaseToken } = await server.signUp('Ada Field')
  loseNetworkOnce()
  expect(await database.signIn(firebaseToken)).toEqual({ uid })
  expect((await database.root.child(`users/${uid}`).once('value')).exists()).toBe(true)
})

it('lets no late sign-in undo a sign-out', async () => {
  const { firebaseToken } = await server.signUp('Ada Field')
  loseNetworkOnce()
  const late = database.signIn(firebaseToken)
  await database.signOut()
  await expect(late).rejects.toMatchObject({ code: 'auth/network-request-failed' })
})

it('says that a token is refused', async () => {
  await expect(database.signIn('a.b.c')).rejects.toMatchObject({ code: expect.any(String) })
})
