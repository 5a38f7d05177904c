/*
 * Sends one sign-up that fails and one that succeeds, gathers what reaches the console, the store
 * and the posted error log, and looks in it for the password and the token. The spies are set
 * before the app starts, so that its first output is caught as well. Time is moved by hand, since
 * the log is posted in batches after a wait.
 */
import { throwError } from 'rxjs'
import { afterEach, expect, it, vi } from 'vitest'
import { requestLogout } from '~/auth/actions'
import { errorSink } from '~/core-utilities/logging/error-sink'
import { provideApiToken } from '~/core-utilities/rest-access'
import { serverStream } from '~/state/server/server-stream'
import { actionLogger } from '~/state/store/action-logger'
import { signupUserRequest } from './requests'
import { answer, http, makeToken, pass, reply, startApp } from './test-sign-in'

vi.mock('~/platform/http-client')
vi.mock('~/platform/indexed-store', async () => (await import('./memory-stores')).memoryStores())

const METHODS = ['debug', 'error', 'groupCollapsed', 'info', 'log', 'warn'] as const

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('shows no password and no token on the console, in actions, in the store or in the log', async () => {
  vi.useFakeTimers()
  const written: unknown[] = []
  for (const method of METHODS)
    vi.spyOn(console, method).mockImplementation((...args: unknown[]) => void written.push(args))
  errorSink.attach(serverStream)

  const password = 's3cret-pw'
  const token = makeToken(24 * 3600_000)
  const { actions, dispatch, getState, getAuth } = await startApp()
  provideApiToken(() => getAuth().data.apiToken)
  const signUp = () =>
    dispatch(
      signupUserRequest.actions.sendRequest({
        email: 'ann@example.com',
        password,
        displayName: 'Ann Field',
        acceptTosAndPrivacy: true,
      }),
    )

  // As the browser reports it: with all that was sent.
  answer({
    '/auth/signup': (request) =>
      throwError(() => Object.assign(new Error('ajax error'), { status: 500, request })),
  })
  signUp()
  await pass(1000)
  expect(JSON.stringify(getState())).not.toContain(password)

  answer({
    '/auth/signup': () => reply({ profile: {}, idToken: token, firebaseToken: token }),
    '/error-log/_batch': () => reply(null),
  })
  signUp()
  await pass()
  serverStream.start(getState as never)
  await pass(30_000)
  // Replays the recorded actions through the logger, with a function in place of the next handler
  // that only hands the action back, so that whatever it prints lands in `written`.
  const log = actionLogger({} as never)((action) => action)
  for (const action of actions) log(action)

  const batches = http.mock.calls.filter(([{ url }]) => url.endsWith('/error-log/_batch'))
  const sent = batches.map(([{ body }]) => String(body)).join()
  // Without this, a log that was not sent at all would pass the search for secrets. The e-mail
  // address below serves likewise: it shows that data of the sign-up did get written.
  expect(sent).toContain('onAuthError')
  const seen = JSON.stringify(written) + sent
  expect(seen).toContain('ann@example.com')
  for (const secret of [password, token]) expect(seen).not.toContain(secret)
  dispatch(requestLogout())
})
