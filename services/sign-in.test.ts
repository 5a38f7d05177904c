// @vitest-environment node
import { get, ref } from 'firebase/database'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { connect, watch } from './test-client'
import { startTestServer, type TestServer } from './test-server'

/**
 * One server and one account serve the whole file. Tests that block an account or replace a
 * password sign up their own, and those that shorten the token lifetime set it back to 3600, or
 * later tests would fail.
 */
let server: TestServer
let ann: Awaited<ReturnType<TestServer['signUp']>>

/**
 * The body is parsed whatever the status, so refusals must be JSON as well.
 */
const post = async (path: string, body: object) => {
  const response = await fetch(`${server.url}/api/auth${path}`, {
    method: 'POST',
    body: JSON.stringify(body),
  })
  return { status: response.status, body: await response.json() }
}
const logIn = (username: string, password: string, scope = 'openid') =>
  post('/token', { grantType: 'password', username, password, scope })

/** What the API answers to whoever brings a token. */
const statusFor = async (token: string, uid = ann.uid) => {
  const headers = { Authorization: `Bearer ${token}` }
  return (await fetch(`${server.url}/api/users/${uid}`, { headers })).status
}

beforeAll(async () => {
  server = await startTestServer()
  ann = await server.signUp('Ann Lee')
})

afterAll(() => server.stop())

test('a log-in gives tokens, and one that renews them to a device that stays signed in', async () => {
  // Capitals and a trailing space still lead to the account. As toEqual allows no further fields,
  // this also shows that the default scope gives no refresh token.
  const web = await logIn('ANN.lee@example.com ', ann.password)
  expect(web.body).toEqual({
    profile: expect.objectContaining({ email: ann.email, identities: [{ isSocial: false }] }),
    idToken: expect.any(String),
    firebaseToken: expect.any(String),
  })
  const { refreshToken } = (await logIn(ann.email, ann.password, 'openid offline_access')).body
  const renew = (token: string) =>
    post('/token', { grantType: 'refreshToken', refreshToken: token })
  // A renewal gives two new tokens but no new refresh token, so the device goes on using the one
  // it has.
  expect(Object.keys((await renew(refreshToken)).body)).toEqual(['idToken', 'firebaseToken'])
  expect((await renew('made up')).body).toEqual({})
})

test('a sign-up needs an address of its own, a password and the terms accepted', async () => {
  const profile = { email: 'bo@example.com', password: 'secret', acceptTosAndPrivacy: true }
  // Each entry spoils one field of a profile that is otherwise accepted, so the refusal can come
  // from that field alone. The passwords have 5 and 65 characters, one case for too short and one
  // for too long.
  const wrong = [
    { email: ann.email },
    { email: 'bo' },
    { password: 'short' },
    { password: 'x'.repeat(65) },
    { acceptTosAndPrivacy: false },
  ]
  for (const change of wrong)
    expect((await post('/signup', { profile: { ...profile, ...change } })).status).not.toBe(200)
  expect((await post('/signup', { profile: { ...profile, email: 'bo@' } })).body).toMatchObject({
    fieldErrors: [{ field: 'email' }],
  })
  // The same address is accepted after the refusals, so those that carried it left no account
  // behind.
  expect((await post('/signup', { profile })).status).toBe(200)
})

test('too many wrong passwords block the account, though not the others', async () => {
  await server.signUp('Cy Roe')
  const wrong = await logIn('cy.roe@example.com', 'guess')
  expect(wrong).toMatchObject({ status: 401, body: { description: 'Wrong email or password.' } })
  // An unknown address gets the very same body as a wrong password, so the answer does not tell
  // who has an account.
  expect((await logIn('nobody@example.com', 'guess')).body).toEqual(wrong.body)

  // With the guess above this makes ten. They are sent at once, so the count must also hold for
  // log-ins that overlap.
  await Promise.all(Array.from({ length: 9 }, () => logIn('cy.roe@example.com', 'guess')))
  expect((await logIn('cy.roe@example.com', 'field-work')).body).toMatchObject({
    code: 'unauthorized',
    description: 'user is blocked',
  })
  expect((await logIn(ann.email, ann.password)).status).toBe(200)

  // A mailed password opens the account again, although it was blocked a moment before.
  await post('/reset-password', { email: 'cy.roe@example.com' })
  const mailed = server.mailTo('cy.roe@example.com')[0]?.split(': ')[1] as string
  expect((await logIn('cy.roe@example.com', mailed)).status).toBe(200)
})

test('a forgotten password is replaced by the one in the mail, once that is used', async () => {
  const { uid, email, password } = await server.signUp('Di Fox')
  const { refreshToken, firebaseToken, idToken } = (await logIn(email, password, 'offline_access'))
    .body
  // The names of the fields tell the outcome: two for a renewal that worked, none for one that was
  // refused.
  const renew = async () =>
    Object.keys((await post('/token', { grantType: 'refreshToken', refreshToken })).body)
  const lost = connect(server)
  const device = await lost.signIn(firebaseToken)
  await post('/reset-password', { email })
  // The mail has the password after its first colon and space; another such pair earlier in the
  // text would break this.
  const next = server.mailTo(email)[0]?.split(': ')[1] as string
  // Until the mailed password is used, the old one goes on working.
  expect((await logIn(email, password)).status).toBe(200)
  // Anybody can ask for one: that alone signs no device out.
  expect(await renew()).toHaveLength(2)
  // "true" makes the library fetch a new token instead of handing out the one it holds.
  await device.getIdToken(true)
  expect(await statusFor(idToken, uid)).toBe(200)
  const own = watch(lost.database, `users/${uid}`)
  await vi.waitFor(() => expect(own.values).toHaveLength(1))
  // This first log-in with the mailed password is the turning point. From here the earlier API
  // token, the open listener, the refresh token, the library's session and the earlier custom
  // token are refused, while the token of this log-in works.
  const { body } = await logIn(email, next)
  expect([await statusFor(idToken, uid), await statusFor(body.idToken, uid)]).toEqual([401, 200])
  await vi.waitFor(() => expect(own.errors).toHaveLength(1))
  expect(await renew()).toEqual([])
  await expect(device.getIdToken(true)).rejects.toThrow('user-token-expired')
  await expect(lost.signIn(firebaseToken)).rejects.toThrow('invalid-custom-token')
  await lost.close()
  expect((await logIn(email, password)).status).toBe(401)
  expect((await logIn(email, next)).status).toBe(200)
})

test('whoever asks for a new password twice may use the one of either mail', async () => {
  const { email } = await server.signUp('Flo Day')
  for (const _time of [1, 2]) await post('/reset-password', { email })
  // The mails are read in the order they were sent. Using the first password makes the second one
  // void.
  const [first = '', second = ''] = server.mailTo(email).map((mail) => mail.split(': ')[1])
  expect((await logIn(email, first)).status).toBe(200)
  expect((await logIn(email, second)).status).toBe(401)
})

test('a token ends when its time is over, in the API and on the open socket', async () => {
  // Both the log-in and the library's sign-in happen while tokens last two seconds. The longer
  // life is set before the library renews, so that its next session does not run out during the
  // test.
  server.setTokenLifetime(2)
  const { idToken, firebaseToken } = (await logIn(ann.email, ann.password)).body
  const client = connect(server)
  await client.signIn(firebaseToken)
  server.setTokenLifetime(3600)
  expect(await statusFor(idToken)).toBe(200)

  // The library renews its session by itself, and its listeners go on.
  const user = watch(client.database, `users/${ann.uid}`)
  await vi.waitFor(() => expect(user.values).toHaveLength(1))
  // Waiting up to four seconds is needed because the token lasts two, longer than waitFor tries by
  // default.
  await vi.waitFor(async () => expect(await statusFor(idToken)).toBe(401), 4000)
  // Written after the first token has ended, so the value can reach the listener only if its
  // session was renewed.
  server.write({ [`users/${ann.uid}/displayName`]: 'Ann' })
  await vi.waitFor(() => expect(user.latest()).toMatchObject({ displayName: 'Ann' }), 4000)
  expect((await get(ref(client.database, `users/${ann.uid}`))).exists()).toBe(true)
  await client.close()
}, 15_000)

test('a short life does not have the client library renew its session without pause', async () => {
  server.setTokenLifetime(10)
  const { firebaseToken } = (await logIn(ann.email, ann.password)).body
  const path = '/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken'
  const body = JSON.stringify({ token: firebaseToken })
  const response = await fetch(`${server.url}${path}`, { method: 'POST', body })
  server.setTokenLifetime(3600)
  // It does so five minutes before the end that it is told.
  expect(Number((await response.json()).expiresIn)).toBeGreaterThan(330)
})

test('a token of one kind, or a forged one, opens nothing else', async () => {
  const [header, , signature] = ann.idToken.split('.')
  const claims = { use: 'api', sub: ann.uid, exp: 4_000_000_000 }
  // Claims that would last for decades stand between the header and signature of a real token,
  // which do not fit them.
  const forged = [header, Buffer.from(JSON.stringify(claims)).toString('base64url'), signature]
  for (const token of [ann.firebaseToken, forged.join('.'), `${ann.idToken}x`, 'x.y.z', '']) {
    const headers = { Authorization: `Bearer ${token}` }
    expect((await fetch(`${server.url}/api/users/${ann.uid}`, { headers })).status).toBe(401)
  }
  const client = connect(server)
  // The other way round, a token for the API does not start a session of the client library.
  await expect(client.signIn(ann.idToken)).rejects.toThrow('invalid-custom-token')
  await client.close()
})
