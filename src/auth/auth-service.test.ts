/*
 * Runs the real provider in a small AngularJS injector with its store, connection and user domain
 * faked. The tests call the callbacks themselves, then check promises, dispatched actions and bus
 * events. Each `start()` builds a new service and bus, while `state` and the mocks are shared and
 * reset before each test.
 */
import angular from 'angular'
import { of } from 'rxjs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { eventBusModule } from '~/core-utilities/misc'
import { injectable, type Services } from '~/platform/services'
import { AuthServiceProvider } from './auth-service'

type User = Parameters<Services['AuthService']['_withUser']>[0]

/**
 * `getState` returns this very object, so a test can change the id after the service has started.
 */
const state = { auth: { data: { userId: null as string | null } } }
const dispatch = vi.fn()
/** The device has no copy. */
const find = vi.fn(async (id: string, mayAskDatabase?: boolean) => {
  // Only a read that may ask the database succeeds, so `getCurrentUser` has to get as far as that
  // one.
  if (!mayAskDatabase) throw new Error('offline')
  return { $id: id }
})

const start = () => {
  const configure = ($provide: angular.auto.IProvideService, $q: angular.IQProvider) => {
    // Some rejections here have no handler yet, which `$q` would otherwise report as errors.
    $q.errorOnUnhandledRejections(false)
    $provide.provider('AuthService', AuthServiceProvider)
    $provide.value('$ngRedux', { dispatch, getState: () => state })
    $provide.value('FirebaseConnectionService', { lost$: of(false) })
    $provide.value('UserDomain', { $get: find })
    $provide.factory(
      'AppBootstrapper',
      injectable(['$q'], ($q) => ({ loaded: () => $q.resolve() })),
    )
  }
  // The second parameter is called `$q` but receives the provider, so the injector needs the names
  // spelled out.
  configure.$inject = ['$provide', '$qProvider']
  const injector = angular.injector(['ng', eventBusModule, configure])
  const events: unknown[] = []
  const bus = injector.get<Services['EventBus']>('EventBus')
  // Listens before the service is created in the return statement, so no event is missed.
  for (const name of ['event:UserChanged', 'event:UserAvailable'])
    bus.on(name, (_event, payload) => events.push([name, payload]))
  return { auth: injector.get<Services['AuthService']>('AuthService'), events }
}

/** How a promise stands after all that is due has happened. */
const stand = async (promise: PromiseLike<unknown>) => {
  // The 50 ms also give AngularJS time for the digest in which `$q` promises settle. A rejection
  // comes back as text, such as `Error: expired`.
  const later = new Promise((resolve) => setTimeout(resolve, 50, 'pending'))
  return Promise.race([promise, later]).catch((error) => String(error))
}

beforeEach(() => {
  vi.clearAllMocks()
  state.auth.data.userId = null
})

describe('the sign-in service', () => {
  it('starts the sign-in once the app has loaded', async () => {
    const { auth } = start()
    expect(await stand(auth.initAuthComplete())).toBe('pending')
    expect(dispatch.mock.calls).toEqual([[{ type: '@@auth/INIT_AUTH', payload: {} }]])
  })

  it('tells the latest outcome, and leaves an earlier one to those who asked for it', async () => {
    const { auth } = start()
    const first = auth.initAuthComplete()
    expect(await stand(first)).toBe('pending')
    // The first outcome settles the promise already handed out. The second one finds that done and
    // starts a new promise, so `first` still gives `u1`.
    auth.onInitAuthComplete(null, 'u1')
    auth.onInitAuthComplete(new Error('expired'))
    expect(await stand(first)).toBe('u1')
    expect(await stand(auth.initAuthComplete())).toBe('Error: expired')
    // No error but no id either counts as a failure, with the default message.
    auth.onInitAuthComplete(null, null)
    expect(await stand(auth.initAuthComplete())).toBe('Error: Failed to authenticate')
  })

  it('gives the user once the database knows them, also after a refusal', async () => {
    const { auth, events } = start()
    const waiting = auth.getUserIdOnAuth()
    expect(await stand(waiting)).toBe('pending')
    auth.onFirebaseAuth(null)
    expect(await stand(waiting)).toMatch('refused')
    state.auth.data.userId = 'u1'
    auth.onFirebaseAuth({ uid: 'u1' })
    // A refusal after a success finds the promise already resolved, so callers still get the id.
    // It only clears the database sign-in and broadcasts the change without a payload.
    auth.onFirebaseAuth(null)
    expect(await stand(auth.getUserIdOnAuth())).toBe('u1')
    // The sign-in alone brings no record: `getCurrentUser` has to fetch it before the synchronous
    // getter has one.
    expect(auth.getCurrentUserSync()).toBeNull()
    expect(await stand(auth.getCurrentUser())).toEqual({ $id: 'u1' })
    expect(auth.getCurrentUserSync()).toEqual({ $id: 'u1' })
    expect(events).toEqual([
      ['event:UserChanged', undefined],
      ['event:UserChanged', { id: 'u1', value: { uid: 'u1' } }],
      ['event:UserChanged', undefined],
    ])
  })

  it('hands the record on, and keeps the last one when there is none', () => {
    const { auth, events } = start()
    const user = { $id: 'u1' } as unknown as User
    auth._withUser(user)
    // Null still reaches the store, but neither replaces the kept user nor raises an event.
    auth._withUser(null)
    expect(dispatch.mock.calls.map(([{ payload }]) => payload)).toEqual([{ user }, { user: null }])
    expect(auth.getCurrentUserSync()).toBe(user)
    expect(events).toEqual([['event:UserAvailable', user]])
  })
})
