/*
 * Runs offlineImages against an IndexedDB in memory, with the global fetch replaced, to check what
 * is shown and what is kept.
 */
import 'fake-indexeddb/auto'
import { lastValueFrom } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { offlineImages } from './offline-images'

const URL = 'https://storage/x'
const answer = (size: number) =>
  ({ ok: true, blob: async () => new Blob([new Uint8Array(size)]) }) as Response
const load = (cacheId: string) => lastValueFrom(offlineImages.fetch(cacheId, URL))

it('fetches a picture once, for the screen and for the device', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(answer(12_000))
  const copy = await load('small')
  expect(copy).toMatch(/^data:/)
  // The copy is emitted without waiting for it to be stored, so the look into the store is
  // repeated.
  await vi.waitFor(async () => expect(await offlineImages.get('small')).toBe(copy))
  expect(fetch).toHaveBeenCalledTimes(1)
})

it('leaves a picture to its address where the page may not read it, and keeps no large one', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const fetch = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  expect(await load('closed')).toBe(URL)
  // fetch resolves on a 403 too, so this case differs from the rejection above.
  fetch.mockResolvedValue(new Response('Expired', { status: 403 }))
  expect(await load('expired')).toBe(URL)
  fetch.mockResolvedValue(answer(1_100_000))
  // Too large to keep, it is still shown as a data URL.
  expect(await load('large')).toMatch(/^data:/)
  for (const cacheId of ['closed', 'expired', 'large'])
    expect(await offlineImages.get(cacheId)).toBeNull()
})
