/*
 * Drives the settings page's controller with fake services and a hand-run digest. The tests follow
 * three things: a switch whose command fails, the e-mail choice while its record is still on the
 * way, and a logout with unsent work. Commands succeed or fail as the `send` given to `openPage`
 * does, and the tests change the fakes in place to play what the server does later.
 */
import { lastValueFrom, Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { askInTurn } from '~/core-components/overlays/ask-in-turn'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { english, type MessageKey } from '~/i18n/en'
import { formatMessage } from '~/platform/translation/message-format'
import type { UnsentWork } from '~/state/unsent/unsent-work'
import { AppSettingsController } from './app-settings-controller'

/** The page of a member whose stored choice is `isStored`; commands go as `send` does. */
async function openPage(send: () => Promise<unknown>, isStored = false) {
  // Kept in order of registration. The digest below runs each action without comparing values, so
  // an action has to cope with being run when nothing has changed.
  const watches: [() => unknown, () => void][] = []
  // The user returns this same object each time, so a test that changes it plays a newly arrived
  // record.
  const preferences = { notifications: { email: { enabled: isStored } } }
  const user = {
    $id: 'u1',
    $getPreferences: async () => preferences,
    updateEmailNotifications: vi.fn(send),
  }
  const settings = { enablePushNotifications: true }
  const push = { enablePush: vi.fn(send), disablePush: vi.fn(send) }
  const $toast = { showMessage: vi.fn(), showI18nMessage: vi.fn() }
  const $popup = { confirm: vi.fn(async () => false) }
  const auth = { getCurrentUser: async () => user, logout: vi.fn() }
  const find = async (): Promise<UnsentWork[]> => []
  const unsentWork = { finish: vi.fn(find), findLeft: vi.fn(find) }
  const text = (key: MessageKey, params?: object) => formatMessage(english[key], params)
  // Passed by position, so the order must be that of the constructor; the cast below hides a
  // mistake from the type check.
  const services = [
    {
      $root: { $on: () => () => {}, $apply: () => {} },
      $watch: (read: () => unknown, act: () => void) => watches.push([read, act]),
    },
    settings,
    { getState: () => ({ auth: { data: {} } }) },
    $popup,
    $toast,
    auth,
    { isWebView: () => false, getDeviceType: () => null, DEVICE_TYPES: { ANDROID: 'android' } },
    push,
    unsentWork,
    { text },
  ]
  const page = new AppSettingsController(
    ...(services as unknown as ConstructorParameters<typeof AppSettingsController>),
  )
  // The user and the preferences arrive asynchronously; the first watch shows the stored choice
  // once they are there.
  await vi.waitFor(() => expect(watches[0]?.[0]()).toBe(isStored))
  const digest = () => {
    for (const [, act] of watches) act()
  }
  digest()
  return { page, preferences, digest, user, settings, push, $toast, $popup, auth, unsentWork }
}

const refuse = () => Promise.reject(new Error('No'))

it('a switch that could not be turned goes back, and says so', async () => {
  const { page, settings, $toast, push, digest } = await openPage(refuse, true)
  settings.enablePushNotifications = false
  await page.updatePush(false)
  expect(push.disablePush).toHaveBeenCalledExactlyOnceWith('u1')
  expect(settings.enablePushNotifications).toBe(true)
  digest()
  push.enablePush.mockResolvedValueOnce(null)
  await page.updatePush(true)
  digest()
  // One message in all: the failed turn gives it, and neither the digests nor the successful turn
  // adds another.
  expect($toast.showI18nMessage).toHaveBeenCalledTimes(1)
  // The server refuses the phone later on.
  settings.enablePushNotifications = false
  // The setting was changed from outside, not by the switch. The first digest reports it, and the
  // second must not repeat it.
  digest()
  digest()
  expect($toast.showI18nMessage).toHaveBeenCalledTimes(2)
  page.enableEmailNotifications = false
  await page.updateEmail(false)
  expect(page.enableEmailNotifications).toBe(true)
  expect($toast.showMessage).toHaveBeenCalledExactlyOnceWith(
    'Failed to update settings',
    null,
    TOAST_TYPES.error,
  )
})

it('the choice of e-mails stands until its record comes, and then follows what is stored', async () => {
  const { page, preferences, digest, user } = await openPage(async () => ({}))
  page.enableEmailNotifications = true
  await page.updateEmail(true)
  expect(user.updateEmailNotifications).toHaveBeenCalledExactlyOnceWith(true)
  // The record still says false here, so the page must be holding on to the choice just made.
  expect(page.enableEmailNotifications).toBe(true)
  for (const isOn of [true, false]) {
    preferences.notifications.email.enabled = isOn
    digest()
    expect(page.enableEmailNotifications).toBe(isOn)
  }
})

it('a logout sends what it can, and takes what is left only from who agrees', async () => {
  const { page, $popup, auth, unsentWork } = await openPage(async () => ({}))
  const work = (kind: UnsentWork['kind'], minutes?: number): UnsentWork => ({
    kind,
    id: '1',
    userId: 'u1',
    status: 'waiting',
    minutes,
  })
  // Mixed on purpose: the message has to count the two photos together and add 30 and 5 to 35
  // minutes.
  unsentWork.finish.mockResolvedValue([
    work('photo'),
    work('time', 30),
    work('form'),
    work('photo'),
    work('time', 5),
  ])
  await page.logout()
  expect($popup.confirm).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      template: expect.stringMatching(
        /^2 photos, 1 form and 35 minutes of work are not sent yet. .* deleted/,
      ),
    }),
  )
  // The popup answers false by default, which keeps the member logged in.
  expect(auth.logout).not.toHaveBeenCalled()
  $popup.confirm.mockResolvedValue(true)
  // Work of 0 minutes still counts as unsent and is told as 1 minute.
  unsentWork.finish.mockResolvedValue([work('time', 0)])
  await page.logout()
  expect($popup.confirm).toHaveBeenLastCalledWith(
    expect.objectContaining({ template: expect.stringMatching(/^1 minute of work is not sent/) }),
  )
  expect(auth.logout).toHaveBeenCalledOnce()
  // With nothing left there is no question, so the popup stays at two calls while the logouts rise
  // to two.
  unsentWork.finish.mockResolvedValue([])
  await page.logout()
  expect([$popup.confirm.mock.calls.length, auth.logout.mock.calls.length]).toEqual([2, 2])

  // Answers in conflict are asked about first, and sent.
  unsentWork.finish.mockResolvedValue([work('form')])
  const question = new Subject<void>()
  // The subject completes without a value, which would reject without the default.
  void askInTurn(() => lastValueFrom(question, { defaultValue: null }))
  const leaving = page.logout()
  // Gives the logout time to get as far as it can, so the next check shows that it really waits
  // for the open question.
  await new Promise((resolve) => setTimeout(resolve))
  expect(unsentWork.findLeft).not.toHaveBeenCalled()
  question.complete()
  await leaving
  // `finish` reported a form, but `findLeft` finds nothing once the question is over, so the
  // logout goes ahead without a popup.
  expect([$popup.confirm.mock.calls.length, auth.logout.mock.calls.length]).toEqual([2, 3])
})
