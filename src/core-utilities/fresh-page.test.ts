/*
 * Checks what happens when code can't be fetched: a reload, an offer to reload, or word of the
 * network. The page in the document names the old script and the served one the new, and comparing
 * the two tells of a release. Each test changes one condition of a setup that would otherwise
 * reload.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addWorkPlace } from './begun-work'
import { answerMissingCode } from './fresh-page'

const reload = vi.fn()
const services = {
  $toast: { showI18nMessage: vi.fn(), showMessage: vi.fn() },
  $translate: { text: (key: string) => key },
}
const answer = () => answerMissingCode(services as never, { address: '#/app/settings' })
/**
 * Written as the search for a module script expects it; only the name of the script differs
 * between releases.
 */
const app = (script: string) =>
  `<!doctype html><script type="module" crossorigin src="/assets/${script}.js"></script>`

let served: () => Promise<Response>
/**
 * The age of the page in ms, well past the 10,000 below which it counts as just loaded.
 */
let age = 60_000

beforeEach(() => {
  vi.clearAllMocks()
  age = 60_000
  served = async () => new Response(app('new'))
  document.head.innerHTML = app('old')
  // Looks up `served` at each call, so a test can still replace it after this setup.
  vi.stubGlobal('fetch', () => served())
  vi.stubGlobal('location', { pathname: '/', reload })
  vi.spyOn(performance, 'now').mockImplementation(() => age)
  vi.spyOn(history, 'replaceState').mockReturnValue()
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

it('loads anew at the wanted page once the server has only newer files', async () => {
  await answer()
  expect(history.replaceState).toHaveBeenCalledWith(null, '', '#/app/settings')
  expect(reload).toHaveBeenCalledOnce()
  expect(services.$toast.showI18nMessage).not.toHaveBeenCalled()
})

it('leaves it to the member where something was begun, or would go unsent', async () => {
  const end = addWorkPlace(() => true)
  await answer()
  end()
  // A cancelled event is how a page says that something would go unsent.
  const refuse = (event: Event) => event.preventDefault()
  window.addEventListener('beforeunload', refuse)
  await answer()
  window.removeEventListener('beforeunload', refuse)
  expect(reload).not.toHaveBeenCalled()
  expect(services.$toast.showMessage).toHaveBeenCalledTimes(2)
  // The fourth argument holds the action of the message; only pressing it reloads.
  services.$toast.showMessage.mock.calls[0]?.[3].action.handler()
  expect(reload).toHaveBeenCalledOnce()
})

// In each case no newer files are found: the fetch fails, the script is already in the document,
// the page has none, or 500 ms is too young to ask.
it.each<[string, () => void]>([
  ['there is no network', () => (served = () => Promise.reject(new TypeError('Failed to fetch')))],
  ['the server has the same files', () => (served = async () => new Response(app('old')))],
  ['a network shows a page of its own', () => (served = async () => new Response('<h1>Hotel'))],
  ['the app has only just been loaded', () => (age = 500)],
])('tells of the network while %s', async (_, prepare) => {
  prepare()
  await answer()
  expect(reload).not.toHaveBeenCalled()
  expect(services.$toast.showI18nMessage).toHaveBeenCalledOnce()
})
