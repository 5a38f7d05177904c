/*
 * Runs the log-in, sign-up and password requests through a started app, with the HTTP client and
 * the device's database replaced. Each test sets the server's answers by path, dispatches
 * sendRequest, lets time pass and then looks at the body sent, the state of the request or what
 * was stored.
 */
import { describe, expect, it, vi } from 'vitest'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { loginUserRequest, resetPasswordRequest, signupUserRequest } from './requests'
import {
  answer,
  failure,
  http,
  makeToken,
  pass,
  reply,
  startApp,
  startEachTestAnew,
} from './test-sign-in'

vi.mock('~/platform/http-client')
// Vitest moves vi.mock above the imports, so the factory has to load memoryStores itself.
vi.mock('~/platform/indexed-store', async () => (await import('./memory-stores')).memoryStores())
// The rest of the module stays real; just isPhoneBuild can be set by a test.
vi.mock('~/core-utilities/build-target', async (load) => ({
  ...(await load<object>()),
  isPhoneBuild: vi.fn(),
}))

const CREDENTIALS = 'auth.error.credentials.message'
const OTHER = 'auth.error.other.message'

const credentials = { email: 'ann@example.com', password: 'field-work' }
const member = { ...credentials, displayName: 'Ann Field', acceptTosAndPrivacy: true }
const token = makeToken(24 * 3600_000)
/**
 * Built anew for each request. The refresh token is in it whatever scope was asked for.
 */
const welcome = () =>
  reply({ profile: {}, idToken: token, refreshToken: 'r', firebaseToken: token })

startEachTestAnew()

describe('a log-in', () => {
  it.each([
    [false, 'openid', []],
    [true, 'openid offline_access', ['refresh_token']],
  ])('keeps a refresh token only on a phone (%s)', async (isPhone, scope, kept) => {
    vi.mocked(isPhoneBuild).mockReturnValue(isPhone)
    answer({ '/auth/token': welcome })
    const { dispatch } = await startApp()
    dispatch(loginUserRequest.actions.sendRequest(credentials))
    await pass()
    expect(JSON.parse(http.mock.lastCall?.[0].body)).toEqual({
      grantType: 'password',
      include: ['profile', 'firebaseToken'],
      username: credentials.email,
      password: credentials.password,
      scope,
    })
    expect(http.mock.lastCall?.[0].headers).toEqual({ Accept: 'application/json' })
    // The server sends the refresh token 'r' in both cases, so the empty list for a browser shows
    // that the app itself declines to store it.
    expect(Object.keys(localStorage).filter((key) => key.startsWith('refresh'))).toEqual(kept)
  })

  // 'access_denied' is understood in any of three fields, while 'unauthorized' needs a description
  // beside it to give more than the general message. The null row covers an answer without a body,
  // which requestErrorReducer replaces with an empty object.
  it.each([
    [{ description: 'Wrong email or password.', code: 'unauthorized' }, CREDENTIALS],
    [{ error: 'access_denied' }, CREDENTIALS],
    [{ message: 'access_denied' }, CREDENTIALS],
    [{ code: 'access_denied' }, CREDENTIALS],
    [{ code: 'unauthorized', errorDescription: 'user is blocked' }, 'auth.error.blocked.message'],
    [{ code: 'unauthorized' }, OTHER],
    [{ description: 'user is blocked' }, OTHER],
    [null, OTHER],
  ])('that is refused with %j says why, for a while', async (body, message) => {
    answer({ '/auth/token': () => failure(401, body) })
    const { dispatch, getAuth } = await startApp()
    dispatch(loginUserRequest.actions.sendRequest(credentials))
    await pass()
    expect(getAuth().loginUser).toEqual({ status: 'ERROR', err: message })
    // Equals autoReset in the request options, after which the state is back at rest and the
    // message gone.
    await pass(3500)
    expect(getAuth().loginUser).toEqual({ status: 'PENDING', err: null })
  })

  // The answer has a success status but no tokens, and that status alone must not leave the form
  // believing in a sign-in.
  it('that somebody else answers, such as the page of a public network, fails in the form', async () => {
    answer({ '/auth/token': () => reply(null) })
    const { dispatch, getAuth } = await startApp()
    dispatch(loginUserRequest.actions.sendRequest(credentials))
    await pass()
    expect(getAuth().loginUser).toEqual({ status: 'ERROR', err: OTHER })
  })

  it('that the database refuses fails in the form too', async () => {
    answer({ '/auth/token': welcome })
    const { dispatch, getAuth, services } = await startApp()
    // The server has accepted the log-in by now, so the request already counts as a success.
    // onSignInRefused turns it into an error afterwards. The error has no response, hence the
    // general message in the form, while the auth data keeps 'refused'.
    services.FirebaseUtil.signIn.mockRejectedValue(new Error('refused'))
    dispatch(loginUserRequest.actions.sendRequest(credentials))
    await pass()
    expect(getAuth().loginUser).toEqual({ status: 'ERROR', err: OTHER })
    expect(getAuth().data).toMatchObject({ isAuthenticated: false, err: { message: 'refused' } })
  })
})

it('a sign-up leads to the organizations, or to the answer of an invitation', async () => {
  answer({ '/auth/signup': welcome })
  const { dispatch, enter } = await startApp()
  // Signs up from the given view and returns the name of the stored target. With nothing stored,
  // 'null' is parsed to null and the result is undefined.
  const targetAfter = async (view: string) => {
    enter(view)
    dispatch(signupUserRequest.actions.sendRequest(member))
    await pass()
    return JSON.parse(localStorage.getItem('POST_AUTH_STATE') ?? 'null')?.toState
  }
  // The invitation goes first, since a target stored by the other sign-up could still be there and
  // spoil this check.
  expect(await targetAfter('invitation-login')).toBeUndefined()
  expect(await targetAfter('app.other')).toBe('app.navigation-orgs-list')
  expect(JSON.parse(http.mock.calls[0]?.[0].body)).toMatchObject({ profile: member })
})

it('a new password is asked for by address alone', async () => {
  answer({ '/auth/reset-password': () => reply(null) })
  const { dispatch, getAuth } = await startApp()
  dispatch(resetPasswordRequest.actions.sendRequest({ email: credentials.email }))
  await pass()
  // Compares the whole text, so that an added field such as scope or include would fail the test.
  expect(http.mock.lastCall?.[0].body).toBe('{"email":"ann@example.com"}')
  expect(getAuth().resetPassword.status).toBe('SUCCESS')
})
