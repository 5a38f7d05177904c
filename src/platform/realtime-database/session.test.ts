/*
 * Runs the database client against a test server that is started anew for each test. Faults on the
 * path of the sign-in service cut, delay or spoil the answers to a sign-in, while reads and writes
 * take the database's own connection. Many promises are started without being awaited at once,
 * since the tests are about what overlaps: a sign-in under way with a read, a sign-out or a pause.
 */
import { firstValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { startTestServer, type TestServer } from '../../../services/test-server'
import { openRealtimeDatabase, type RealtimeDatabase } from '.'

let server: TestServer
let database: RealtimeDatabase

beforeEach(async () => {
  server = await startTestServer()
  database = openRealtimeDatabase(server.url)
})
// The client closes first, so that it does not try to reconnect to a server that is gone.
afterEach(async () => {
  await database.close()
  await server.stop()
})

const loseNetworkOnce = () =>
  server.addFault({ path: '/identitytoolkit.googleapis.com', isCut: true })

it('signs in, waiting for the network where there is none, and asks for nothing before', async () => {
  const { uid, firebaseToken } = await server.signUp('Ada Field')
  loseNetworkOnce()
  const signingIn = database.signIn(firebaseToken)
  // By now the first attempt has failed and taken the client offline, and the next one comes only
  // 2000 ms after that failure. The read below therefore waits; sent on a connection without a
  // member, it would be refused.
  await new Promise((resolve) => setTimeout(resolve, 500))
  const reading = database.root.child(`users/${uid}`).once('value')
  expect(await signingIn).toEqual({ uid })
  const connection = await database.root.child('.info/connected').once('value')
  expect(connection.val()).toBe(true)
  expect((await reading).exists()).toBe(true)
})

it('lets no listener be refused while a slow answer signs the member in', async () => {
  const { uid, firebaseToken } = await server.signUp('Ada Field')
  // Opens the connection before the sign-in, so that `awaitSignIn` has one to end.
  await database.root.child('_client-version').once('value')
  server.addFault({ path: '/identitytoolkit.googleapis.com', delay: 500 })
  const signingIn = database.signIn(firebaseToken)
  database.awaitSignIn()
  const reading = database.root.child(`users/${uid}`).once('value')
  expect((await reading).exists()).toBe(true)
  expect(await signingIn).toEqual({ uid })
})

it('signs in also where the device never opens its indexed stores', async () => {
  // A request on which no event ever fires, neither success nor error. The stub stands only while
  // the client is opened.
  vi.stubGlobal('indexedDB', { open: () => new EventTarget() })
  const other = openRealtimeDatabase(server.url)
  vi.unstubAllGlobals()
  const { uid, firebaseToken } = await server.signUp('Ada Field')
  expect(await other.signIn(firebaseToken)).toEqual({ uid })
  await other.close()
})

it('lets no late sign-in undo a sign-out', async () => {
  const { firebaseToken } = await server.signUp('Ada Field')
  loseNetworkOnce()
  const late = database.signIn(firebaseToken)
  await database.signOut()
  // The sign-out has raised `latest`, so after its delay the sign-in gives up with the network
  // error it had caught instead of trying again.
  await expect(late).rejects.toMatchObject({ code: 'auth/network-request-failed' })
})

it('signs out again whom a slow answer signs in after they have left', async () => {
  const { uid, firebaseToken } = await server.signUp('Ada Field')
  server.addFault({ path: '/identitytoolkit.googleapis.com', delay: 300 })
  const late = database.signIn(firebaseToken)
  await database.signOut()
  await expect(late).rejects.toBeInstanceOf(Error)
  // A sign-out by choice leaves the client online, so this read is refused rather than kept
  // waiting.
  await expect(database.root.child(`user-preferences/${uid}`).once('value')).rejects.toThrow(
    /permission/i,
  )
})

it('tells the time of the server with each connection, and whenever it is asked', async () => {
  const times: number[] = []
  database.time$.subscribe((time) => times.push(time))
  await vi.waitFor(() => expect(times).toHaveLength(1))
  database.reconnect()
  await vi.waitFor(() => expect(times).toHaveLength(2))
  times.push(await firstValueFrom(database.askTime()))
  for (const time of times) expect(Math.abs(Date.now() - time)).toBeLessThan(30_000)
})

it('does not take an answer that it cannot read for a missing network, where someone waits', async () => {
  const { firebaseToken } = await server.signUp('Ada Field')
  server.addFault({ path: '/identitytoolkit.googleapis.com', status: 500, times: 9 })
  // The first failure makes 1 and is followed by a retry, the second makes 2 and is thrown. The
  // fault lasts for 9 requests, so it outlives both.
  await expect(database.signIn(firebaseToken, 2)).rejects.toBeInstanceOf(Error)
})

it('hears and sends nothing while it pauses, and goes on with the next sign-in', async () => {
  const { uid, firebaseToken } = await server.signUp('Ada Field')
  await database.signIn(firebaseToken)
  const user = database.root.child(`user-preferences/${uid}`)
  const heard: unknown[] = []
  const refused = vi.fn()
  user.on('value', (snapshot) => heard.push(snapshot.val()), refused)
  await vi.waitFor(() => expect(heard).toHaveLength(1))

  await database.pause()
  server.write({ [`user-preferences/${uid}/notifications`]: 'while away' })
  // Not awaited here: while the client is offline the write stays queued, and its promise settles
  // only after the next sign-in.
  const writing = user.update({ lastOrganization: { id: 'o1', collection: 'organizations' } })
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(server.read(`user-preferences/${uid}/lastOrganization`)).toBeNull()

  await database.signIn(firebaseToken)
  await writing
  // The client's own update reaches the listener before the server confirms it, so only the last
  // value counts, polled until it holds both changes.
  await vi.waitFor(() =>
    expect(heard.at(-1)).toMatchObject({
      notifications: 'while away',
      lastOrganization: { id: 'o1' },
    }),
  )
  expect(refused).not.toHaveBeenCalled()
})

it('stops where a new password has ended the session, and loses nothing until the next sign-in', async () => {
  const { uid, email, firebaseToken } = await server.signUp('Ada Field')
  // A short lifetime makes the library ask for a new token during the test, which the renewed
  // password then denies it.
  server.setTokenLifetime(1)
  await database.signIn(firebaseToken)
  const user = database.root.child(`user-preferences/${uid}`)
  const heard = vi.fn()
  const refused = vi.fn()
  user.on('value', (snapshot) => heard(snapshot.val()), refused)
  // Subscribed before the password is renewed, since `refused$` does not repeat an event to those
  // who come late.
  const ended = firstValueFrom(database.refused$)

  await server.renewPassword(email)
  await ended
  server.setTokenLifetime(3600)
  const writing = user.update({ notifications: 'written meanwhile' })
  await database.signIn((await server.renewPassword(email)).firebaseToken)
  await writing
  expect(server.read(`user-preferences/${uid}/notifications`)).toBe('written meanwhile')
  server.write({ [`user-preferences/${uid}/notifications`]: 'heard' })
  await vi.waitFor(() => expect(heard.mock.lastCall?.[0]).toMatchObject({ notifications: 'heard' }))
  expect(refused).not.toHaveBeenCalled()
})

it('says that a token is refused', async () => {
  // Any error but a missing network ends the sign-in at its first attempt. Taken for a missing
  // network, this one would be retried without end, as no limit is given.
  await expect(database.signIn('a.b.c')).rejects.toMatchObject({ code: expect.any(String) })
})
