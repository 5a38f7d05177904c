/*
 * Takes `loadCode` through two failures and a success, with `fetch` replaced and the events of the
 * style sheet sent by hand. The four loads build on each other, because the module remembers each
 * file that has arrived.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { loadCode } from './load-code'

afterEach(() => vi.unstubAllGlobals())

const endSheet = async (end: 'load' | 'error') => {
  await vi.waitFor(() => expect(document.querySelector('link')).toBeTruthy())
  document.querySelector('link')?.dispatchEvent(new Event(end))
}

it('imports nothing before all its files are there, and asks again for those that were missing', async () => {
  const run = vi.fn(async () => 'code')
  const fetch = vi.fn(async () => new Response())
  vi.stubGlobal('fetch', fetch)
  const load = () => loadCode(run, ['page.js', 'list.js', 'page.css'])

  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await expect(load()).rejects.toThrow('Failed to fetch')
  // The sheet is still pending when the script's failure ends the load; its own error removes the
  // link and forgets it.
  await endSheet('error')
  fetch.mockResolvedValueOnce(new Response('', { status: 404 }))
  await expect(load()).rejects.toThrow('/page.js was answered with 404')
  expect(run).not.toHaveBeenCalled()

  // Fetches `page.js` alone: `list.js` is known since the first load, and the link comes from the
  // second.
  const loading = load()
  await endSheet('load')
  expect(await loading).toBe('code')
  await load()
  expect(fetch.mock.calls).toEqual([['/page.js'], ['/list.js'], ['/page.js'], ['/page.js']])
  expect(document.querySelectorAll('link')).toHaveLength(1)
})
