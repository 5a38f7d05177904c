/*
 * Runs the transition hook by hand with fake services and a fake clock, and checks whether opening
 * a page ends in nothing or in a MissingScreens error.
 */
import { throwError } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { MissingScreens } from '~/platform/pages/screens'
import { loadPageParts } from './load-page-parts'

/** No server answers. */
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest: () => throwError(() => ({ status: 0 })),
}))

beforeEach(async () => {
  // Fetched while the clock is still real, so that the hook's own import of it need not wait under
  // fake timers.
  await import('~/app/styles/pages.css')
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

/** How it ends to open a page with such code. */
async function open(loadScreens: () => Promise<unknown>) {
  let start = async (_transition: object) => {}
  // Registering the hook replaces the empty start above, so open() can call it like a transition
  // would.
  const $transitions = { onStart: (_: object, hook: typeof start) => (start = hook) }
  const run = loadPageParts as unknown as (...services: object[]) => void
  run($transitions, { loadAll: async () => {} }, {})
  // The catch turns a rejection into a plain result, and is attached before the clock moves.
  const opening = start({ entering: () => [{}, { loadScreens }] }).catch((error) => error)
  await vi.advanceTimersByTimeAsync(6000)
  return opening
}

it.each<[string, () => Promise<unknown>, boolean]>([
  ['cannot be had', () => Promise.reject(new TypeError('Failed to fetch')), false],
  ['never comes on a dead line', () => new Promise(() => {}), true],
])('a page whose code %s does not open, and says so', async (_, loadScreens, isOnItsWay) => {
  const end = await open(loadScreens)
  expect(end).toBeInstanceOf(MissingScreens)
  expect(end).toMatchObject({ isOnItsWay })
})

it('a page opens once its code has come', async () => {
  expect(await open(async () => {})).toBeUndefined()
})
