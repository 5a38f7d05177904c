/*
 * Starts the app with different things on the device and follows it until the member is in, or
 * stands at the sign-in. The tests fill the storage, say what the server and the database answer,
 * dispatch `initAuth` or a log-in, and let fake time pass before they look at actions, pages,
 * tokens and stored keys. Answers and clock changes must be in place before the action that needs
 * them. The groups go from a plain start, through one without a server, to where a log-in leads
 * and what becomes of the last member's data.
 */
import { Subject } from 'rxjs'
import { describe, expect, it, vi } from 'vitest'
import { onLocationChangeStart } from '~/app/navigation/location-actions'
import { firebaseAuthSuccess, initAuth } from '~/auth/actions'
import { MIN } from '~/auth/tokens'
import { isPhoneBuild } from '~/core-utilities/build-target'
import type { HttpResponse } from '~/platform/http-client'
import { MissingScreens } from '~/platform/pages/screens'
import { stateChangeError } from '~/platform/router-store'
import { cameByLink } from '~/platform/way-here'
import { actions } from './auth-modal'
import { loginUserRequest } from './requests'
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
vi.mock('~/platform/way-here')
vi.mock('~/platform/indexed-store', async () => (await import('./memory-stores')).memoryStores())
vi.mock('~/core-utilities/build-target', async (load) => ({
  ...(await load<object>()),
  isPhoneBuild: vi.fn(),
}))

/**
 * The build is a mock shared by the tests, so each one sets it before its app starts.
 */
const isPhone = (value: boolean) => vi.mocked(isPhoneBuild).mockReturnValue(value)

startEachTestAnew()

const DAY = 24 * 60 * MIN
const profile = { email: 'ann@example.com' }
/**
 * Both tokens end at the same time, `left` ms from now: zero or less means that they have run out
 * already. A refresh token is there only if `more` brings one.
 */
const keep = (left: number, more = {}) => ({
  profile,
  token: makeToken(left),
  firebase_token: makeToken(left),
  ...more,
})

/**
 * Dispatches at once, without letting time pass. Tests that must change a service or the clock
 * before the start call `startApp` themselves.
 */
const start = async (stored = {}) => {
  const app = await startApp(stored)
  app.dispatch(initAuth())
  return app
}

describe('a start with what the device holds', () => {
  it('signs a member in, and tells of it in the order that others rely on', async () => {
    isPhone(false)
    const { names, getAuth, services } = await start(keep(DAY))
    await pass()
    // The profile comes first, then the tokens, and only then the sign-in to the database.
    // `INIT_AUTH_COMPLETE` must follow the database's answer, as it lets the route guards go on.
    expect(names()).toEqual([
      'INIT_AUTH',
      'HYDRATE_PROFILE',
      'LOCK_SUCCESS',
      'AUTH_FIREBASE',
      'AUTH_FIREBASE_SUCCESS',
      'INIT_AUTH_COMPLETE',
      'ASSIGN_USER',
    ])
    expect(getAuth().data).toMatchObject({ isAuthenticated: true, userId: 'u1', profile })
    expect(services.AuthService.onInitAuthComplete).toHaveBeenCalledWith(null, 'u1')
  })

  it.each([
    ['a browser whose token has 20 minutes left', false, keep(20 * MIN, { refresh_token: 'r' })],
    ['a phone without a refresh token', true, keep(20 * MIN)],
    ['a device that holds nothing', true, {}],
  ])('leads to the sign-in on %s', async (_name, phone, stored) => {
    isPhone(phone)
    const { names, getAuth } = await start(stored)
    await pass()
    // No sign-in is even tried: 20 minutes are too few for a token to count as valid, a browser
    // makes no use of a refresh token, and a phone without one has nothing to ask with. The stored
    // profile is not shown either.
    expect(names()).toEqual(['INIT_AUTH', 'INIT_AUTH_COMPLETE'])
    expect(getAuth().data.profile).toBeNull()
  })

  it('renews the tokens of a phone', async () => {
    isPhone(true)
    const fresh = makeToken(DAY)
    answer({ '/auth/token': () => reply({ idToken: fresh, firebaseToken: fresh }) })
    const { getAuth } = await start(keep(20 * MIN, { refresh_token: 'r1' }))
    await pass()
    // Fixes the exact body of the request, so that a changed field name is noticed here.
    expect(JSON.parse(http.mock.lastCall?.[0].body)).toEqual({
      grantType: 'refreshToken',
      include: ['firebaseToken'],
      refreshToken: 'r1',
    })
    expect(getAuth().data).toMatchObject({ apiToken: fresh, isAuthenticated: true })
  })

  it('renews the tokens of a phone whose clock is too far behind to see that they have run out', async () => {
    isPhone(true)
    const stored = keep(DAY, { refresh_token: 'r1' })
    const fresh = makeToken(9 * DAY)
    answer({ '/auth/token': () => reply({ idToken: fresh, firebaseToken: fresh }) })
    const app = await startApp(stored)
    // The clock goes back after the tokens were made, so a token of one day seems to have six days
    // left and passes the check on the device. Only the database finds it invalid.
    vi.setSystemTime(Date.now() - 5 * DAY)
    app.services.FirebaseUtil.signIn.mockRejectedValueOnce({ code: 'auth/invalid-custom-token' })
    app.dispatch(initAuth())
    await pass()
    expect(app.getAuth().data).toMatchObject({ apiToken: fresh, isAuthenticated: true })
    // This error would have ended the start through `onAuthError`. The refusal has to lead to a
    // refresh instead.
    expect(app.names()).not.toContain('AUTH_FIREBASE_ERROR')
  })

  it('leaves a phone with whoever has signed in before late tokens come for the member before', async () => {
    isPhone(true)
    // Holds back the answer to the refresh of `u1` until `u2` has logged in. Both requests go to
    // the same path and are told apart by the password in the body.
    const late$ = new Subject<HttpResponse>()
    const fresh = makeToken(DAY, 'u2')
    const signIn = { profile, idToken: fresh, refreshToken: 'r2', firebaseToken: fresh }
    answer({
      '/auth/token': ({ body }) => (String(body).includes('password') ? reply(signIn) : late$),
    })
    const { dispatch, getAuth } = await start(keep(20 * MIN, { refresh_token: 'r1' }))
    await pass()
    dispatch(loginUserRequest.actions.sendRequest({ email: 'bo@example.com', password: 'x' }))
    await pass()
    const old = makeToken(DAY)
    // This answer belongs to a member who is no longer the one signed in. Taking it would put the
    // token of `u1` in the place of that of `u2`.
    late$.next({ status: 200, response: { idToken: old, firebaseToken: old } } as HttpResponse)
    await pass()
    expect(getAuth().data.apiToken).toBe(fresh)
  })

  it('forgets a refresh token that is refused', async () => {
    isPhone(true)
    // The request succeeds but brings no tokens, which has to count as a refusal. The same error
    // object is then found in the store and with the route guards.
    answer({ '/auth/token': () => reply({}) })
    const { getAuth, services } = await start(keep(0, { refresh_token: 'r1' }))
    await pass()
    expect(getAuth().refreshUser.err).toMatchObject({ message: 'Refresh token is not valid' })
    expect(services.AuthService.onInitAuthComplete.mock.lastCall?.[0]).toBe(
      getAuth().refreshUser.err,
    )
    // If it stayed, the next start would ask with the refused token again.
    expect(localStorage.getItem('refresh_token')).toBeNull()
  })
})

describe('a start without a server', () => {
  it('lets a member in after a while, and again when the server answers', async () => {
    isPhone(false)
    const app = await startApp(keep(DAY))
    // Keeps hold of the promise's `resolve`, so that the test itself decides when the database
    // answers.
    let letIn = (_answer: object) => {}
    app.services.FirebaseUtil.signIn.mockReturnValue(
      new Promise((resolve) => {
        letIn = resolve
      }),
    )
    app.dispatch(initAuth())
    // The wait lasts 4000 ms: one millisecond less and the member is still outside.
    await pass(3999)
    expect(app.getAuth().data.isAuthenticated).toBe(false)
    await pass(1)
    expect(app.getAuth().data.isAuthenticated).toBe(true)
    letIn({ uid: 'u1' })
    await pass()
    // The first success comes from the wait that ran out, the second from the real answer of the
    // database. Both have to be told, as the second confirms what the first only assumed.
    expect(app.names().filter((name) => name === 'AUTH_FIREBASE_SUCCESS')).toHaveLength(2)
  })

  it('lets a member in at once where nothing answers, though there is a network', async () => {
    isPhone(false)
    const app = await startApp(keep(DAY))
    const { signIn, awaitSignIn } = app.services.FirebaseUtil
    // Fails only the first attempt. The member gets in without any time passing, and within ten
    // seconds there is exactly one more attempt, not a row of them.
    signIn.mockRejectedValueOnce({ code: 'auth/network-request-failed' })
    app.dispatch(initAuth())
    await pass()
    expect(app.getAuth().data.isAuthenticated).toBe(true)
    await pass(10_000)
    expect([signIn, awaitSignIn].map(({ mock }) => mock.calls.length)).toEqual([2, 1])
  })

  it('waits for a record that the device does not hold, and at the sign-in once the line is lost', async () => {
    isPhone(false)
    const app = await startApp(keep(DAY))
    const { FirebaseConnectionService: connection, UserDomain } = app.services
    const late = new Promise<never>(() => {})
    // When the database may be asked, the record does not come at all. When only the device is
    // asked, it fails at once, as nothing is stored there.
    UserDomain.$get.mockImplementation((_id, mayAskDatabase) =>
      mayAskDatabase ? late : Promise.reject(new Error('offline')),
    )
    app.dispatch(initAuth())
    await pass(20_000)
    expect(app.visits()).toEqual([])
    // Twenty seconds of waiting alone sent nobody away. It takes the loss of the line to give up
    // on the record and show the login page.
    connection.lost$.next(true)
    await pass()
    expect(app.visits()).toEqual(['login'])
    // From now on the record can be read, so the sign-in that follows leads home.
    UserDomain.$get.mockResolvedValue({ id: 'u1' })
    expect(app.services.AuthService.onInitAuthComplete.mock.lastCall?.[0]).toBeInstanceOf(Error)
    app.enter('login')
    app.dispatch(firebaseAuthSuccess('u1'))
    await pass()
    expect(app.visits()).toEqual(['login', 'app.user-home'])
  })

  it('lets a phone in whose tokens have run out, unless the server refuses them', async () => {
    isPhone(true)
    // Status 0 stands for a server that gave no answer at all, and 401 for one that did and
    // refused. The same expired tokens let the member in with the first and not with the second.
    answer({ '/auth/token': () => failure(0) })
    const away = await start(keep(-DAY, { refresh_token: 'r1' }))
    await pass()
    expect(away.getAuth().data).toMatchObject({ isAuthenticated: true, userId: 'u1' })
    expect(away.services.FirebaseUtil.awaitSignIn).toHaveBeenCalledOnce()

    answer({ '/auth/token': () => failure(401) })
    const refused = await start(keep(-DAY, { refresh_token: 'r1' }))
    // Well beyond the 4000 ms of the wait, to show that a refusal also cancels the letting in that
    // would come with time.
    await pass(10_000)
    expect(refused.getAuth().data.isAuthenticated).toBe(false)
  })
})

describe('a member who is not signed in', () => {
  const PAGE = ['app.tasks', { taskId: 't1' }]
  const HOME = 'app.user-home'
  // `owner` is the member whose expired token is left on the device, or null where nobody is
  // known. `meanwhile` is what the member does before signing in.
  interface Start {
    byLink: boolean
    owner: string | null
    meanwhile?: string
  }

  it.each([
    ['the page they asked for', PAGE, { byLink: true, owner: null }],
    [
      'home when they have closed the form',
      HOME,
      { byLink: true, owner: null, meanwhile: 'close' },
    ],
    ['home when they have gone elsewhere', HOME, { byLink: true, owner: null, meanwhile: 'leave' }],
    ['their page from before, by going back', PAGE, { byLink: false, owner: 'u1' }],
    ['home when it was the page of nobody known', HOME, { byLink: false, owner: null }],
  ])(
    'comes after signing in to %s',
    async (_name, expected, { byLink, owner, meanwhile = '' }: Start) => {
      isPhone(false)
      vi.mocked(cameByLink).mockReturnValue(byLink)
      // A token that has run out signs nobody in, but still tells whose device it was.
      const { dispatch, enter, visits, getAuth } = await start(
        owner ? { firebase_token: makeToken(0, owner) } : {},
      )
      await pass()
      const failed = { toState: { name: 'app.tasks' }, toParams: { taskId: 't1' } }
      // Plays the router's report of a page that could not be opened without a sign-in. From it
      // the app learns where the member wanted to go.
      dispatch(stateChangeError({ ...failed, err: new Error('Failed to authenticate') } as never))
      await pass()
      enter('login')
      expect(getAuth().authModal.isShowingModal).toBe(true)
      // Closing the form or going to another page gives up the wish for the first page, so the
      // sign-in then leads home.
      if (meanwhile === 'close') dispatch(actions.hideModal())
      if (meanwhile === 'leave') {
        enter('terms-of-service', {}, 'login')
        enter('login')
      }
      const token = makeToken(DAY)
      answer({ '/auth/token': () => reply({ profile, idToken: token, firebaseToken: token }) })
      dispatch(loginUserRequest.actions.sendRequest({}))
      await pass()
      expect(visits()).toEqual(['login', expected])
    },
  )

  it('is led on again where the code of the next page was missing', async () => {
    isPhone(false)
    const { dispatch, enter, visits } = await start()
    enter('login')
    dispatch(firebaseAuthSuccess('u1'))
    await pass()
    dispatch(stateChangeError({ err: new MissingScreens() } as never))
    await pass(5000)
    // The first visit is the one that failed, the second the new attempt after it.
    expect(visits()).toEqual([HOME, HOME])
    // Now the member has arrived. A later failure of the same kind has no sign-in left to
    // complete, so the count of visits stays at two.
    enter(HOME, {}, 'login')
    dispatch(stateChangeError({ err: new MissingScreens() } as never))
    await pass(5000)
    expect(visits()).toHaveLength(2)
  })

  it('is told once that it has gone, also where it leads back to a page that went with it', async () => {
    isPhone(false)
    const { dispatch, enter, services, visits } = await start(keep(DAY))
    await pass()
    const messages = () =>
      services.$toast.showI18nMessage.mock.calls.map(([{ messageId }]) => messageId)
    // Without `name` the error has no target page. With it, the page that failed is one the member
    // was being led to.
    const lose = (what: string, fallback: string, name?: string) => {
      const err = { code: 'NO_DATA', messageId: `state.no.${what}.message`, fallback }
      dispatch(stateChangeError({ err, toState: name && { name } } as never))
    }
    lose('requirement', 'app.task')
    lose('task', 'app.tasks', 'app.task')
    // The first loss leads to `app.task`, which turns out to be gone as well and leads on to
    // `app.tasks`. That makes two changes of page, but one message for the member.
    expect(visits().slice(-2)).toEqual(['app.task', 'app.tasks'])
    expect(messages()).toEqual(['state.no.requirement.message'])
    // Arriving somewhere closes the chain, so the same loss afterwards is news again and gets a
    // message of its own.
    enter('app.tasks')
    lose('task', 'app.tasks', 'app.task')
    expect(messages()).toHaveLength(2)
  })

  it.each([
    ['does not exist', { toState: 'gone' }],
    ['has no name', { toState: '' }],
    ['was that of another member', { userId: 'u2' }],
    ['was that of nobody known', { userId: undefined }],
    ['was left an hour ago', { since: Date.now() - 60 * MIN }],
  ])('begins at home when the page %s', async (_name, target) => {
    isPhone(false)
    // A stored page that would be good to return to. Each row spoils one part of it, so that the
    // row alone explains why the member begins at home.
    const own = { toState: 'app.tasks', userId: 'u1', since: Date.now() }
    const { dispatch, enter, visits } = await startApp({ POST_AUTH_STATE: { ...own, ...target } })
    enter('login')
    dispatch(firebaseAuthSuccess('u1'))
    await pass()
    expect(visits()).toEqual(['app.user-home'])
  })
})

describe('a log-in', () => {
  // Takes the database's answer as a promise, so that a test can also pass one that does not
  // settle. Ten minutes then go by, which is longer than the shortest token used here lasts.
  const logIn = async (token: string, databaseAnswer: Promise<unknown>) => {
    isPhone(false)
    answer({ '/auth/token': () => reply({ profile, idToken: token, firebaseToken: token }) })
    const app = await startApp()
    app.services.FirebaseUtil.signIn.mockReturnValue(databaseAnswer)
    app.enter('login')
    app.dispatch(loginUserRequest.actions.sendRequest({}))
    await pass(10 * MIN)
    return app
  }

  it('lasts also on a device whose clock is days ahead', async () => {
    const token = makeToken(DAY)
    // The token is made before the clock jumps. To this device it seems to have ended two days
    // ago, though the server has only just given it out.
    vi.setSystemTime(Date.now() + 3 * DAY)
    const { dispatch, getAuth, visits } = await logIn(token, Promise.resolve({}))
    // A move makes the app look at its tokens. It must not take the fresh one for expired and send
    // the member back to the login page.
    dispatch(onLocationChangeStart({} as never, '', ''))
    expect(visits()).toEqual(['app.user-home'])
    expect(getAuth().data).toMatchObject({ isAuthenticated: true, apiToken: token })
  })

  it('says so when the tokens run out before the database has answered', async () => {
    // The token lasts two minutes and the database stays silent for ten, so the log-in has to end
    // with an error instead of waiting on.
    const { names } = await logIn(makeToken(2 * MIN), new Promise(() => {}))
    expect(names()).toContain('REQUEST_ERROR')
  })
})

describe('a device whose last session ran out', () => {
  // The log-in is that of `u1` or whoever the token names: here it is made for `u1` unless the
  // tests' answer says otherwise. `owner` had the device before, and `worker` has left unsent work
  // on it.
  const logIn = async (owner: string | null, worker = 'u3') => {
    isPhone(false)
    const token = makeToken(DAY)
    answer({ '/auth/token': () => reply({ profile, idToken: token, firebaseToken: token }) })
    const app = await startApp({
      ...(owner && { firebase_token: makeToken(0, owner) }),
      notes: 'of the last member',
      [`members/${worker}/state`]: 'unsent work',
    })
    app.dispatch(loginUserRequest.actions.sendRequest({}))
    await pass()
    // Sorted, as the order of keys in the storage is not something to rely on.
    return { ...app, keptKeys: Object.keys(localStorage).sort() }
  }

  it('stays as it is for its member', async () => {
    const { reload, keptKeys, getAuth } = await logIn('u1')
    expect(getAuth().data.isAuthenticated).toBe(true)
    expect(reload).not.toHaveBeenCalled()
    expect(keptKeys).toContain('notes')
  })

  it('is emptied for another one of all but unsent work, and they begin on a new page', async () => {
    const { reload, keptKeys, getAuth } = await logIn('u2')
    expect(getAuth().data.isAuthenticated).toBe(false)
    expect(reload).toHaveBeenCalledOnce()
    // The notes of the last member are gone, and the work of `u3` stays. The new tokens and the
    // profile are kept, since the reloaded page has to sign in with them.
    expect(keptKeys).toEqual(['firebase_token', 'members/u3/state', 'profile', 'token'])
  })

  it('gives members a new page with the work that they have left there', async () => {
    // Nobody is known to have owned the device, but `u1` has work on it, which is reason enough
    // for a new page. In the last check the work belongs to `u3`, and the page stays.
    const { reload, keptKeys } = await logIn(null, 'u1')
    expect(reload).toHaveBeenCalledOnce()
    expect(keptKeys).toContain('members/u1/state')
    expect((await logIn(null)).reload).not.toHaveBeenCalled()
  })
})
