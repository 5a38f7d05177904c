/*
 * Builds the surroundings in which the sign-in epics are tested: a store with the auth, router and
 * user reducers, stubbed services and a mocked HTTP client. Once startEachTestAnew has set up its
 * hooks, a test names its replies with answer, starts the app on a device with given entries,
 * sends it actions and moves the fake clock with pass. What came of it is read from the state, the
 * recorded actions and the service mocks.
 */
import { combineReducers, type Reducer } from 'redux'
import { BehaviorSubject, NEVER, type Observable, of, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, vi } from 'vitest'
import { assignUserToModel } from '~/app/model/actions'
import {
  getAuthDataState,
  getAuthModal,
  getLoginUser,
  getRefreshUser,
  getResetPassword,
} from '~/auth/selectors'
import { learnServerTime } from '~/core-utilities/server-time'
import { asyncStorage, authCacheService, resumeDeviceWrites } from '~/core-utilities/storage'
import { type HttpRequestConfig, type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import { routerReducer, stateChangeSuccess } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { authSlice } from '.'

const encode = (data: object) => btoa(JSON.stringify(data)).replace(/=+$/, '')

/** A token that ends so many ms from now. */
export const makeToken = (left: number, uid = 'u1') => {
  // Token times are in seconds and left is in ms: a left of 90_000 makes exp 90 more than iat, and
  // 0 or less makes a token that has already run out.
  const iat = Date.now() / 1000
  return `${encode({})}.${encode({ iat, exp: iat + left / 1000, d: { uid } })}.s`
}

/**
 * This changes only the type, so sendHttpRequest must already be a mock by the time answer is
 * called.
 */
export const http = vi.mocked(sendHttpRequest)

export const reply = (response: unknown) => of({ status: 200, response } as HttpResponse)
export const failure = (status: number, response: unknown = null) =>
  throwError(() => Object.assign(new Error(`ajax error ${status}`), { status, response }))

type Answers = Record<string, (request: HttpRequestConfig) => Observable<HttpResponse>>

/** What a browser says that may not play sounds. */
const silence = () => Promise.reject(new Error('no sound'))

/** How each path of the sign-in service answers; the others never do. */
export const answer = (answers: Answers) =>
  http.mockImplementation((request) => {
    // The first key that ends the URL wins, so a longer path has to stand before a shorter one
    // that it ends with. A later call of answer replaces the whole table and adds nothing to it.
    const path = Object.keys(answers).find((end) => request.url.endsWith(end))
    return path ? (answers[path] as Answers[string])(request) : NEVER
  })

/** Lets each test begin on a clock of its own, while the server is silent. */
export function startEachTestAnew() {
  beforeEach(() => {
    vi.clearAllMocks()
    vi.useFakeTimers()
    vi.spyOn(console, 'error').mockImplementation(() => {})
    // Clearing the mocks forgets their calls but not how they answer, so the replies of the test
    // before are replaced here.
    answer({})
  })
  afterEach(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
}

type User = { id: string } | null

/**
 * Null stands for nobody, since a reducer given to combineReducers may not return undefined.
 */
const user = (state: User = null, action: ReduxAction) =>
  action.type === assignUserToModel.TYPE ? (action.payload as { user: User }).user : state

/** The sign-in epics with a store of their own, on a device that holds the given entries. */
export async function startApp(stored: Record<string, unknown> = {}) {
  resumeDeviceWrites()
  // A new token may have set the server's time in an earlier test, and that outlasts the store;
  // here it follows this test's clock again.
  learnServerTime(Date.now())
  localStorage.clear()
  sessionStorage.clear()
  await asyncStorage.clear()
  // Each write is awaited before the store is built, so the epics find the entries from their
  // first step on.
  for (const [key, value] of Object.entries(stored)) await authCacheService.setItem(key, value)

  const reload = vi.fn()
  // The stub has reload alone: any other part of location reads as undefined until the globals are
  // restored after the test.
  vi.stubGlobal('location', { reload })
  const reducer = combineReducers({
    ...authSlice.reducers,
    router: routerReducer,
    model: combineReducers({ user: user as unknown as Reducer }),
  })
  const services = {
    audioNotificationService: { playLogin: silence, playLogout: silence },
    $state: { get: (name: string) => (name === 'gone' ? null : {}) },
    $toast: { showI18nMessage: vi.fn() },
    $viewSwitcher: { clearCache: vi.fn() },
    AuthService: {
      onFirebaseAuth: vi.fn(),
      onInitAuthComplete: vi.fn(),
      // The store is declared further down, which works because this runs only when an epic calls
      // it; a call while the store is being built would throw.
      _withUser: (record: User) => void store.dispatch(assignUserToModel(record as never)),
    },
    FirebaseConnectionService: { lost$: new BehaviorSubject(false) },
    FirebaseUtil: {
      signIn: vi.fn(async (): Promise<unknown> => ({ uid: 'u1' })),
      awaitSignIn: vi.fn(),
      refused$: new Subject<void>(),
      pause: vi.fn(async () => {}),
    },
    UserDomain: {
      $get: vi.fn(async (id: string, _mayAskDatabase?: boolean): Promise<User> => ({ id })),
    },
    mobilePushService: { disablePush: vi.fn(async () => {}) },
    unsentWork: {
      keep: vi.fn(async () => true),
      forget: vi.fn(async () => {}),
    },
  }
  const store = buildTestStore(reducer as never, authSlice.epics, services)

  const enter = (name: string, currentParams = {}, from = '') =>
    store.dispatch(
      stateChangeSuccess({
        currentState: { name },
        currentParams,
        prevState: { name: from },
        prevParams: {},
      }),
    )
  return {
    ...store,
    services,
    reload,
    enter,
    // Reads the state anew at each call, so a result kept from before a dispatch or a pass does
    // not change with it.
    getAuth() {
      const state = store.getState() as RootState
      return {
        data: getAuthDataState(state),
        authModal: getAuthModal(state),
        loginUser: getLoginUser(state),
        refreshUser: getRefreshUser(state),
        resetPassword: getResetPassword(state),
      }
    },
    /** The states that the app was sent to. */
    visits: () =>
      store.actions
        .filter(({ type }) => type === '@@router/STATE_GO')
        .map(({ payload }) => payload as { to: string; params?: object })
        .map(({ to, params }) => (params ? [to, params] : to)),
  }
}

/**
 * The async variant also lets promises settle between timers, so even pass() without a duration
 * moves on epics that wait for storage or a service.
 */
export const pass = (duration = 0) => vi.advanceTimersByTimeAsync(duration)
