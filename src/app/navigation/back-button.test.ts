/*
 * Tries the trail of pages alone, and then the back button with fakes for the services around it.
 * The trail gets bare transitions with names and parameters. The button gets the phone's event on
 * the document, and running totals of warnings and exits show how it answered.
 */
import { expect, it, vi } from 'vitest'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { PHONE_EVENTS } from '~/platform/phone-bridge'
import { answerBackButton, Trail } from './back-button'

/** Walks from page to page, "name id" each, and says where the back button then leads. */
const backAfter = (...pages: string[]) => {
  const trail = new Trail()
  let from = ''
  for (const page of pages) {
    const [to, id] = page.split(' ')
    // Each transition starts where the last one ended, because the trail also reads `from`: coming
    // from a sign-in page empties it.
    trail.follow({
      from: () => ({ name: from }),
      to: () => ({ name: to }),
      params: () => ({ id }),
    } as never)
    from = to as string
  }
  const { name, params } = trail.previous ?? {}
  return name && `${name} ${params?.id}`
}

// In the fourth case the second "task 1" equals the last visit but one, so "file 1" is taken off
// and "home 1" comes before the current page again.
it.each([
  [['home 1'], undefined],
  [['home 1', 'task 1', 'task 2'], 'task 1'],
  [['home 1', 'task 1', 'task 1'], 'home 1'],
  [['home 1', 'task 1', 'file 1', 'task 1'], 'home 1'],
  [['login 1', 'home 1'], undefined],
  [['login 1', 'home 1', 'task 1'], 'home 1'],
])('after %j the back button leads to %s', (pages, expected) => {
  expect(backAfter(...pages)).toBe(expected)
})

it('names what would be lost before the app ends, and ends it for whoever presses again', () => {
  const exitApp = vi.fn()
  vi.stubGlobal('navigator', { app: { exitApp } })
  let isShown = false
  const showMessageSync = vi.fn(() => {
    isShown = true
    return 1
  })
  answerBackButton(
    { onSuccess: () => {} } as never,
    {} as never,
    {} as never,
    { showMessageSync, isActive: () => isShown } as never,
    { text: (key: string) => key } as never,
    { get: () => ({ getAllWithEntries: () => [{ kind: 'entry' }] }) } as never,
  )
  const press = () => {
    document.dispatchEvent(new Event(PHONE_EVENTS.BACK_BUTTON))
    return [showMessageSync.mock.calls.length, exitApp.mock.calls.length]
  }
  // The trail is empty as no transition has run, so the button goes straight to leaving, and
  // nothing would be lost yet.
  expect(press()).toEqual([0, 1])
  const endWork = addWorkPlace(() => true)
  // The first press only warns; the second comes while the message still shows, so it exits.
  expect([press(), press()]).toEqual([
    [1, 1],
    [1, 2],
  ])
  // Once the message has gone, its warning no longer counts and the next press must warn anew.
  isShown = false
  expect(press()).toEqual([2, 2])
  endWork()
  vi.unstubAllGlobals()
})
