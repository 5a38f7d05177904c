/*
 * Checks the version service against a fake database, event bus and toast service, with the client
 * fixed at 7.2.1, and then the comparison of versions on its own. Each test builds a fresh service
 * and plays the outside world: it publishes versions, refuses the read, signs in or closes the
 * toasts. The collected toasts and subscriptions show how the service reacted.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { buildApiVersionCheckService } from './api-version-check-service'
import { compareVersions, Version } from './client-version'

/**
 * Vitest lifts vi.mock above the imports, so the object its factory reads has to be hoisted too.
 * The mock reads it at each call, which lets a test switch to the phone later.
 */
const target = vi.hoisted(() => ({ isPhone: false }))
vi.mock('~/core-utilities/build-target', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isPhoneBuild: () => target.isPhone,
  isWebBuild: () => !target.isPhone,
}))

vi.mock('~/core-utilities/constants', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  CLIENT_VERSION: '7.2.1',
}))

const build = () => {
  const toasts: { text: string; type: string; options: { action?: { label: string } } }[] = []
  let isOpen = true
  // The new length that push returns serves as the toast's id: 1, then 2. The service needs an id
  // other than undefined to recognise its earlier toast.
  const show = (text: string, _title: unknown, type: string, options: object) =>
    toasts.push({ text, type, options })
  const $toast = { showMessage: show, showMessageSync: show, isActive: () => isOpen }
  const subscriptions: { deliver(node: unknown): void; refuse(): void }[] = []
  const FirebaseUtil = {
    firebaseRef: (path: string) => ({
      on(_: string, callback: (snapshot: object) => void, refuse: () => void) {
        expect(path).toBe('_client-version')
        subscriptions.push({ deliver: (node) => callback({ val: () => node }), refuse })
      },
    }),
  }
  const signIns: (() => void)[] = []
  const EventBus = { on: (_: string, handler: () => void) => signIns.push(handler) }
  buildApiVersionCheckService(
    FirebaseUtil as never,
    EventBus as never,
    { get: () => $toast } as never,
  ).init()
  return {
    toasts,
    subscriptions,
    signIn() {
      for (const handler of signIns) handler()
    },
    closeToasts: () => {
      isOpen = false
    },
    // Delivers to the newest subscription, and leaves out ios.
    publish: (minimum: string, available: string) =>
      subscriptions.at(-1)?.deliver({
        minimum: { web: minimum, android: minimum },
        available: { web: available, android: available },
      }),
  }
}

beforeEach(() => {
  target.isPhone = false
})

describe('the version check', () => {
  // With a minimum of 7.2.1 the client is just supported, so only 7.3.0 counts. In the second row
  // it is behind both versions, and the minimum wins.
  it.each([
    ['7.2.1', '7.3.0', 'New version available!'],
    ['7.3.0', '7.4.0', /^Your app version is no longer supported. You may need to hard refresh/],
  ])('with %s and %s offers one update at a time', (minimum, available, text) => {
    const { toasts, publish, closeToasts } = build()
    publish(minimum, available)
    publish(minimum, available)
    expect(toasts).toHaveLength(1)
    expect(toasts[0]?.text).toMatch(text)
    expect(toasts[0]?.options.action?.label).toBe('Update')
    closeToasts()
    publish(minimum, available)
    expect(toasts).toHaveLength(2)
  })

  // 7.2.1-beta is older than 7.2.1, and 7.3.0+b.7 does not parse because the build may hold no
  // dot.
  it.each([
    ['7.2.1', '7.2.1-beta'],
    ['7.2.1', '7.3.0+b.7'],
    ['7.0.0', '7.2.0'],
  ])('with %s and %s stays silent', (minimum, available) => {
    const { toasts, publish, subscriptions } = build()
    publish(minimum, available)
    // Reading a member of null throws, as does parsing the absent web version below; the service
    // swallows both.
    subscriptions[0]?.deliver(null)
    subscriptions[0]?.deliver({ minimum: { ios: '9.0.0' } })
    expect(toasts).toEqual([])
  })

  it('points the phone to its store, at every delivery', () => {
    target.isPhone = true
    vi.stubGlobal('Ionic', { platforms: ['android'] })
    const { toasts, publish } = build()
    publish('7.2.1', '7.3.0')
    publish('7.2.1', '7.3.0')
    expect(toasts.map(({ text }) => text)).toEqual(
      Array(2).fill('A new version is available to install from the app store!'),
    )
    expect(toasts[0]?.options.action).toBeUndefined()
  })

  it('asks again after sign-in when the database has refused it', () => {
    const { subscriptions, signIn } = build()
    // The subscription made by init still stands, so this sign-in must not add another.
    signIn()
    expect(subscriptions).toHaveLength(1)
    subscriptions[0]?.refuse()
    signIn()
    expect(subscriptions).toHaveLength(2)
  })
})

it.each([
  ['1.2.10', '1.2.9', 1],
  ['1.2.1', '1.2.1-beta', 1],
  ['1.2.1-rc.2', '1.2.1-rc.10', -1],
  ['1.2.1+b7', '1.2.1+b8', 0],
])('compares %s with %s', (first, second, expected) => {
  expect(compareVersions(Version(first), Version(second))).toBe(expected)
  // toBe tells -0 from 0, so an expected 0 must not be negated.
  expect(compareVersions(Version(second), Version(first))).toBe(expected === 0 ? 0 : -expected)
})
