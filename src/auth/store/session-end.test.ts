/*
 * Plays through the two ways a session ends, by logout and by tokens that run out, in a browser
 * and in a phone. Each test starts from `signedIn`, which puts a member with tokens of a chosen
 * length on a tasks page with some unsent notes, and then moves a fake clock to just before and
 * just after the moment in question. What counts is seen from outside: the pages visited, the keys
 * left in `localStorage`, the requests sent and whether the page reloads. A logout empties the
 * device and reloads, while an expiry leaves both as they are.
 */
import { firstValueFrom, Subject, throwError } from 'rxjs'
import { describe, expect, it, vi } from 'vitest'
import { onLocationChangeStart } from '~/app/navigation/location-actions'
import { authFirebase, firebaseAuthSuccess, initAuth, requestLogout } from '~/auth/actions'
import { provideSession } from '~/auth/provide-session'
import { MIN } from '~/auth/tokens'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { getApiToken } from '~/core-utilities/rest-access'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { storage } from '~/core-utilities/storage'
import type { HttpResponse } from '~/platform/http-client'
import { loginUserRequest } from './requests'
import { answer, http, makeToken, pass, reply, startApp, startEachTestAnew } from './test-sign-in'

vi.mock('~/platform/http-client')
vi.mock('~/platform/indexed-store', async () => (await import('./memory-stores')).memoryStores())
vi.mock('~/core-utilities/build-target', async (load) => ({
  ...(await load<object>()),
  isPhoneBuild: vi.fn(),
}))

const HOUR = 60 * MIN
const DAY = 24 * HOUR

startEachTestAnew()

/** A member at work, whose tokens end so many ms from now. */
const signedIn = async (left: number, { isPhone = false } = {}) => {
  vi.mocked(isPhoneBuild).mockReturnValue(isPhone)
  const token = makeToken(left)
  // Only a phone is given a refresh token, so only there can the session be renewed without the
  // member.
  const refresh = isPhone ? { refresh_token: 'r1' } : {}
  const app = await startApp({ profile: {}, token, firebase_token: token, ...refresh })
  app.dispatch(initAuth())
  await pass()
  expect(app.getAuth().data.isAuthenticated).toBe(true)
  // The page and its parameters matter: tests below expect to be led back to exactly this place
  // after a new sign-in.
  app.enter('app.tasks', { taskId: 't1' })
  storage.set('notes', 'unsent work')
  return { ...app, move: () => app.dispatch(onLocationChangeStart({} as never, '', '')) }
}

/**
 * Counts requests by their body, so a log-in with a password does not count as a refresh.
 */
const refreshes = () =>
  http.mock.calls.filter(([{ body }]) => String(body).includes('refreshToken'))

describe('a logout', () => {
  it('waits for the push service only so long, empties the device and starts a new page', async () => {
    const { dispatch, services, reload, visits } = await signedIn(DAY)
    // This promise does not settle, so the limit of 2500 ms decides: after 2499 ms the token is
    // still there, one more millisecond and the device is emptied.
    services.mobilePushService.disablePush.mockReturnValue(new Promise(() => {}))
    storage.set('members/u2/notes', 'unsent work of a colleague')
    dispatch(requestLogout())
    await pass(2499)
    expect(Object.keys(localStorage)).toContain('token')
    await pass(1)
    expect(services.unsentWork.forget).toHaveBeenCalledOnce()
    // Work kept under another member's key outlives the emptying, while the token and the plain
    // `notes` of the member who leaves are gone.
    expect(Object.keys(localStorage)).toEqual(['members/u2/notes'])
    localStorage.clear()
    expect(Object.keys(localStorage)).toEqual([])
    expect(services.FirebaseUtil.pause).toHaveBeenCalled()
    expect(visits()).toEqual(['login'])
    // The login page is shown first. The reload follows 1500 ms later, which leaves the last steps
    // of the ending some time.
    await pass(1499)
    expect(reload).not.toHaveBeenCalled()
    await pass(1)
    expect(reload).toHaveBeenCalledOnce()
  })

  it('lets nothing come back: no new token, no record, no way into the app', async () => {
    // Once the clock has jumped ahead by a day, 20 minutes are left of these tokens. That is
    // little enough for the next move to ask for new ones.
    const { dispatch, enter, move, visits } = await signedIn(20 * MIN + DAY, { isPhone: true })
    const fresh = makeToken(DAY)
    vi.setSystemTime(Date.now() + DAY)
    const late = new Subject<HttpResponse>()
    answer({ '/auth/token': () => late })
    move()
    await pass()
    expect(refreshes()).toHaveLength(1)
    dispatch(requestLogout())
    await pass()
    // The answer to the refresh comes only after the logout. If it were still heard, it would put
    // fresh tokens on the emptied device. The write to `notes` after it must leave nothing behind
    // either.
    late.next({ response: { idToken: fresh, firebaseToken: fresh } } as HttpResponse)
    storage.set('notes', 'of a page that still runs')
    enter('mobile-login')
    move()
    await pass(2 * DAY)
    expect(Object.keys(localStorage)).toEqual([])
    expect(visits()).toEqual(['mobile-login'])
  })

  it('ends on a new page also when the database does not let go', async () => {
    const { dispatch, services, reload } = await signedIn(DAY)
    // Pausing the database is the last step of a logout, so its failure makes the whole ending
    // fail. The reload must not depend on that ending having gone well.
    services.FirebaseUtil.pause.mockRejectedValue(new Error('stuck'))
    dispatch(requestLogout())
    await pass(1500)
    expect(reload).toHaveBeenCalledOnce()
  })
})

describe('a session that runs out', () => {
  it('ends in a browser a minute early, and leads back to the page after signing in', async () => {
    const { dispatch, enter, getAuth, reload, services, visits } = await signedIn(DAY)
    // Stops one millisecond before the last minute of the token begins, so that the next step
    // shows the exact moment of the end.
    await pass(DAY - MIN - 1)
    expect(visits()).toEqual([])
    await pass(1)
    expect(visits()).toEqual(['login'])
    expect(services.FirebaseUtil.pause).toHaveBeenCalledOnce()
    // The token is gone but the user id stays, as the same member is expected to go on from here.
    expect(getAuth().data).toMatchObject({ isAuthenticated: false, apiToken: null, userId: 'u1' })
    expect(services.AuthService.onInitAuthComplete.mock.lastCall?.[0]).toBeInstanceOf(Error)

    enter('login')
    await pass()
    expect(getAuth().authModal.isShowingModal).toBe(true)
    dispatch(authFirebase(makeToken(DAY)))
    await pass()
    expect(visits()).toEqual(['login', ['app.tasks', { taskId: 't1' }]])
    expect(storage.get('notes')).toBe('unsent work')
    expect(reload).not.toHaveBeenCalled()
  })

  it('lets a member sign in right there who has begun something, and goes on', async () => {
    const { dispatch, getAuth, visits } = await signedIn(DAY)
    // The callback says that something has been begun here. That is why the form opens over the
    // page, without a close button, and nobody is sent to the login page.
    const endWorkPlace = addWorkPlace(() => true)
    await pass(DAY - MIN)
    expect(getAuth().authModal).toEqual({ isShowingModal: true, showCloseButton: false })
    dispatch(firebaseAuthSuccess('u1'))
    await pass()
    expect(getAuth().authModal.isShowingModal).toBe(false)
    expect(visits()).toEqual([])
    endWorkPlace()
  })

  it('sends nothing of its member by the token of a colleague who signs in next', async () => {
    const { dispatch, reload, ...store } = await signedIn(DAY)
    provideSession(store as never)
    expect(getApiToken()).toBeTruthy()
    await pass(DAY - MIN)
    const token = makeToken(DAY, 'u2')
    answer({ '/auth/token': () => reply({ idToken: token, firebaseToken: token }) })
    dispatch(loginUserRequest.actions.sendRequest({}))
    await pass()
    expect(reload).toHaveBeenCalledOnce()
    // The colleague's tokens have arrived, but the running page still belongs to `u1`. Handing out
    // the token now would send the work of `u1` in the name of `u2`, so there is none until the
    // user id matches it.
    expect([getSignedInUserId(), getApiToken()]).toEqual(['u1', null])

    dispatch(firebaseAuthSuccess('u2'))
    expect([getSignedInUserId(), getApiToken()]).toEqual(['u2', token])
  })

  it('goes on without a network, as nobody could sign in again', async () => {
    const { visits } = await signedIn(DAY)
    window.dispatchEvent(new Event('offline'))
    // The end was due after a day less a minute. It is put off for as long as the browser is
    // offline and made up for when the network returns.
    await pass(2 * DAY)
    expect(visits()).toEqual([])
    window.dispatchEvent(new Event('online'))
    await pass()
    expect(visits()).toEqual(['login'])
  })

  it('goes on in a phone with new tokens, asked for once a minute at most', async () => {
    const { getAuth, move } = await signedIn(DAY, { isPhone: true })
    // The phone's clock is ahead: whatever the server gives looks expired.
    answer({ '/auth/token': () => reply({ idToken: makeToken(-1), firebaseToken: makeToken(-1) }) })
    // Leaves 31 minutes, with which a move asks for nothing. After two more minutes 29 are left,
    // and the next move does ask. Another one half a minute later is too soon, and 90 seconds
    // after the first request there are two in all.
    await pass(DAY - 31 * MIN)
    move()
    await pass(2 * MIN)
    expect(refreshes()).toHaveLength(0)
    move()
    await pass(MIN / 2)
    move()
    expect(refreshes()).toHaveLength(1)
    await pass(MIN)
    expect(refreshes()).toHaveLength(2)
    expect(getAuth().data.isAuthenticated).toBe(true)
  })

  it.each([
    ['a new password has signed out', () => reply({})],
    ['the server refuses new tokens', () => throwError(() => ({ status: 401 }))],
  ])('ends at once in a phone that %s, and its unsent work stays', async (_cause, refuse) => {
    const { reload, visits } = await signedIn(DAY, { isPhone: true })
    // An answer without tokens counts as a refusal just as a 401 does, although the request itself
    // went well.
    answer({ '/auth/token': refuse })
    await pass(DAY - MIN)
    expect(visits()).toEqual(['mobile-login'])
    expect(storage.get('notes')).toBe('unsent work')
    expect(reload).not.toHaveBeenCalled()
  })

  it('has new tokens as soon as a phone wakes up', async () => {
    await signedIn(DAY, { isPhone: true })
    // Sets the clock without running the timers, as when a phone sleeps. Nothing is asked until
    // the page becomes visible again.
    vi.setSystemTime(Date.now() + 2 * DAY)
    expect(refreshes()).toEqual([])
    document.dispatchEvent(new Event('visibilitychange'))
    await pass()
    // The apps of other tests wake up, too.
    expect(refreshes()).not.toEqual([])
  })

  it('goes on by itself in a phone that was refused new tokens by mistake', async () => {
    const { enter, getAuth, visits } = await signedIn(DAY, { isPhone: true })
    answer({ '/auth/token': () => throwError(() => ({ status: 401 })) })
    await pass(DAY - MIN)
    enter('mobile-login')
    const token = makeToken(2 * DAY)
    answer({ '/auth/token': () => reply({ idToken: token, firebaseToken: token }) })
    // The phone has kept its refresh token and asks again within a minute. This time it gets
    // tokens and returns to the page by itself.
    await pass(MIN)
    expect(visits()).toEqual(['mobile-login', ['app.tasks', { taskId: 't1' }]])
    expect(getAuth().data.apiToken).toBe(token)
    const asked = refreshes().length
    await pass(10 * MIN)
    // With good tokens the repeated asking must stop, so ten more minutes add no request.
    expect(refreshes()).toHaveLength(asked)
  })

  it('ends when the database takes the member no longer, also after a start without it', async () => {
    const open = await signedIn(DAY)
    open.services.FirebaseUtil.refused$.next()
    await pass()
    expect(open.visits()).toEqual(['login'])
    expect(storage.get('notes')).toBe('unsent work')

    const token = makeToken(DAY)
    const { dispatch, enter, getAuth, services, visits } = await startApp({
      token,
      firebase_token: token,
    })
    // Keeps the sign-in to the database open. The member is let in after a while without it, and
    // the refusal that comes later must still end the session.
    const answer$ = new Subject<never>()
    services.FirebaseUtil.signIn.mockReturnValue(firstValueFrom(answer$))
    dispatch(initAuth())
    await pass(MIN)
    expect(getAuth().data.isAuthenticated).toBe(true)
    enter('app.tasks', { taskId: 't1' })
    answer$.error(new Error('refused'))
    await pass()
    expect(visits()).toEqual(['login'])
  })

  it('can last for longer than a browser can wait', async () => {
    // Browser timers hold their delay in 32 signed bits, about 24.8 days, and fire at once beyond
    // that. A single timer for 30 days would therefore end this session right at its start.
    const { visits } = await signedIn(30 * DAY)
    await pass(30 * DAY - 2 * MIN)
    expect(visits()).toEqual([])
    await pass(MIN)
    expect(visits()).toEqual(['login'])
  })
})
