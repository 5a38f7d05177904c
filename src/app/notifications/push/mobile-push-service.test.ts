/*
 * Runs MobilePushService against a fake browser or a fake phone, with its tokens stored in an
 * IndexedDB in memory. A test first sets up the platform, then builds the service with start, and
 * turns pushes on by signing in or by calling enablePush. Whatever the service asks of the user
 * domain lands in one shared list. That list and the stored token are cleared before each test,
 * and mocks and globals are put back after it.
 */
import 'fake-indexeddb/auto'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as buildTarget from '~/core-utilities/build-target'
import { GlobalEvents } from '~/core-utilities/misc'
import { buildEventBus } from '~/core-utilities/misc/event-bus'
import { authCacheService } from '~/core-utilities/storage'
import { installFakePhone } from '~/platform/phone-bridge/fake-phone'
import { MobilePushService } from './mobile-push-service'

// Replaces the key alone; the module's other constants keep their values.
vi.mock('~/core-utilities/constants', async (load) => ({
  ...(await load<object>()),
  APPLICATION_SERVER_PUBLIC_KEY: 'AQID',
}))

const commands: unknown[] = []

/**
 * The argument decides how the server answers an adding; removals always succeed.
 */
function start(addToken = async () => {}) {
  const command = (name: string) => (_userId: string, token: unknown) => {
    commands.push([name, token])
    return name === 'add' ? addToken() : Promise.resolve()
  }
  // Phone and web methods share these two recorders, so the list shows what was asked but not by
  // which of them.
  const [add, remove] = [command('add'), command('remove')]
  const $settings = { loaded: Promise.resolve(), enablePushNotifications: true }
  const EventBus = buildEventBus(() => {})
  const $rootScope = { $on: () => () => {}, $apply: vi.fn() }
  const service = new MobilePushService({
    $rootScope: Object.assign($rootScope, { $root: $rootScope }),
    $settings,
    EventBus,
    UserDomain: {
      addPushToken: add,
      removePushToken: remove,
      addWebPushToken: add,
      removeWebPushToken: remove,
    },
  } as never)
  service.init()
  // Announces the member on the event bus, where the service has to pick it up itself.
  const signIn = () => EventBus.broadcast(GlobalEvents.UserAvailable, { $id: 'u1' })
  return { service, signIn, $settings, $rootScope }
}

/** A browser with a push service, where the user answers the question for permission so. */
function openBrowser(answer: NotificationPermission, subscribed?: number[]) {
  // The bytes are written out in the endpoint, so a key of [9] gives "push:9".
  const subscribe = (key: Uint8Array) => ({
    endpoint: `push:${key}`,
    options: { applicationServerKey: key.buffer },
    unsubscribe: async () => {
      current = null
    },
    // JSON.stringify calls this and puts quotes around the result, hence the inner quotes in the
    // expected tokens.
    toJSON: () => `key ${key}`,
  })
  let current = subscribed ? subscribe(new Uint8Array(subscribed)) : null
  const pushManager = {
    getSubscription: async () => current,
    // Refuses while any subscription exists, so an old one has to be cancelled before the browser
    // can subscribe with a new key. It also refuses until permission is granted.
    async subscribe({ applicationServerKey }: { applicationServerKey: Uint8Array }) {
      if (current) throw new Error('There is another key already')
      if (Notification.permission !== 'granted') throw new Error('Not allowed')
      current = subscribe(applicationServerKey)
      return current
    },
  }
  const notification = {
    permission: 'default',
    // The permission changes only once the question is asked, and an answer of 'default' leaves it
    // as it was.
    requestPermission: async () => {
      notification.permission = answer
    },
  }
  vi.stubGlobal('Notification', notification)
  vi.stubGlobal('PushManager', class {})
  const register = async () => ({ pushManager, update: async () => {} })
  const serviceWorker = { register, getRegistration: register }
  vi.stubGlobal('navigator', { ...navigator, serviceWorker })
  return { isSubscribed: () => current !== null }
}

beforeEach(async () => {
  commands.length = 0
  await authCacheService.removeItem('device_push_token')
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

// After the title, a row holds the user's answer, the key of an existing subscription, whether the
// setting stays on, and the requests expected.
it.each([
  ['subscribes the browser', 'granted', undefined, true, [['add', '"key 1,2,3"']]],
  [
    'subscribes it anew when the server has a new key',
    'granted',
    [9],
    true,
    [['add', '"key 1,2,3"']],
  ],
  ['takes a refusal for an answer', 'denied', undefined, false, []],
  ['waits for a tap where the browser does', 'default', undefined, true, []],
] satisfies [string, NotificationPermission, number[] | undefined, boolean, unknown[]][])(
  '%s',
  async (_what, answer, subscribed, isStillOn, expected) => {
    openBrowser(answer, subscribed)
    const { service, $settings } = start()
    await service.enablePush('u1')
    // The second call must add nothing: the token is known by then, or the browser has not allowed
    // it.
    await service.enablePush('u1')
    expect([commands, $settings.enablePushNotifications]).toEqual([expected, isStillOn])
  },
)

it('takes no more pushes once the member has gone, also while the browser subscribes', async () => {
  const browser = openBrowser('granted')
  const { service } = start()
  await service.enablePush('u1')
  expect(browser.isSubscribed()).toBe(true)
  await service.disablePush('u1')
  await vi.waitFor(() => expect(browser.isSubscribed()).toBe(false))

  // Not awaited, so that disablePush runs while the subscribing is still under way.
  const enabling = service.enablePush('u1')
  await service.disablePush('u1')
  await enabling
  expect(browser.isSubscribed()).toBe(false)
})

it('asks the phone once, however often its member signs in, and obeys the setting', async () => {
  vi.spyOn(buildTarget, 'isPhoneBuild').mockReturnValue(true)
  const phone = installFakePhone()
  const init = vi.spyOn(phone.pushes.plugin, 'init')
  // Every adding fails, which is what turns the setting off further down.
  const { signIn, service, $settings, $rootScope } = start(() =>
    Promise.reject(new Error('offline')),
  )
  signIn()
  signIn()
  await vi.waitFor(() => expect(init).toHaveBeenCalled())
  await service.disablePush('u1')
  // A registration that arrives after pushes were disabled must not reach the server.
  phone.pushes.send('registration', { registrationId: 'a' })
  expect(commands).toEqual([])
  signIn()
  await vi.waitFor(() => expect($settings.enablePushNotifications).toBe(false))
  // The third sign-in sends the token that came in the meantime, without a second init.
  expect([commands, init.mock.calls.length]).toEqual([[['add', { token: 'a' }]], 1])
  // The switch of the settings page follows.
  await vi.waitFor(() => expect($rootScope.$apply).toHaveBeenCalledOnce())

  // A push is finished by its notId, here 7; one that carries none is finished as 1.
  phone.pushes.send('rejectCall', { additionalData: { notId: 7 } })
  phone.pushes.send('rejectCall', {})
  expect(phone.pushes.finished).toEqual([7, 1])
  phone.remove()
})

it('asks a phone again whose member has allowed pushes since, once they switch them off and on', async () => {
  vi.spyOn(buildTarget, 'isPhoneBuild').mockReturnValue(true)
  const phone = installFakePhone()
  const { service } = start()
  let isAllowed = false
  const { init } = phone.pushes.plugin
  // The registration is sent from a timeout, so it comes after init has returned and its caller
  // could attach handlers. Without permission none comes at all.
  phone.pushes.plugin.init = (options) => {
    if (isAllowed) setTimeout(() => phone.pushes.send('registration', { registrationId: 'a' }))
    return init(options)
  }
  await service.enablePush('u1')
  isAllowed = true
  await service.enablePush('u1')
  await service.disablePush('u1')
  // Enabling once more after the permission changed has reported nothing; the token is expected
  // only after pushes were switched off and on.
  expect(commands).toEqual([])
  await service.enablePush('u1')
  await vi.waitFor(() => expect(commands).toEqual([['add', { token: 'a' }]]))
  phone.remove()
})
