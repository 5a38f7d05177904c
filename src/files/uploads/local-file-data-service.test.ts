/*
 * Checks how the service numbers, keeps and deletes its records, on a fake phone and under a fake
 * clock. Each call of `start` builds a new device, so its service begins without records. The
 * counter lies in the shared storage instead: it passes from one service to the next and has to be
 * cleared before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { storage } from '~/core-utilities/storage'
import { FAKE_ROOT, installFakePhone } from '~/platform/phone-bridge/fake-phone'
import { buildLocalFileDataService } from './local-file-data-service'
import { buildDevice } from './test-device'

const COUNTER_KEY = 'file-data-cache-COUNTER'

let phone: ReturnType<typeof installFakePhone>

beforeEach(() => {
  phone = installFakePhone()
  storage.set(COUNTER_KEY, null)
  vi.useFakeTimers()
})
afterEach(() => {
  phone.remove()
  vi.useRealTimers()
})

const start = () => buildLocalFileDataService(buildDevice().startCacheFactory())

/** Three files of 10 bytes, one a day. */
async function fill() {
  const service = start()
  const keys: number[] = []
  for (const name of ['a', 'b', 'c']) {
    // The clock moves before the second and the third file, so at the end they are 48, 24 and 0
    // hours old.
    if (keys.length) vi.advanceTimersByTime(24 * 3600 * 1000)
    const fileUri = `${FAKE_ROOT}${name}`
    phone.files.set(fileUri, new File([''], name))
    // Without `true`, adding would start a clean-up, and the older files would go before the test
    // asks for it.
    keys.push(service.addFile({ name, fileUri, size: 10 }, true))
  }
  const left = () => service.getAll().map(({ name }) => name)
  return { service, keys, left }
}

// With no records the counter starts at 1 and is raised before use, hence 2. After 65535 it goes
// back to 0. A text that is no number is reported and counts as none.
it('numbers its files from 2, and begins anew after the highest key', () => {
  const service = start()
  expect(service.addFiles([{}, {}])).toEqual([2, 3])
  storage.set(COUNTER_KEY, '65534')
  const next = start()
  expect([next.addFile(), next.addFile()]).toEqual([65535, 0])
  vi.spyOn(console, 'error').mockReturnValueOnce()
  storage.set(COUNTER_KEY, 'x')
  expect(start().addFile()).toBe(2)
})

it.each([
  [{ strategy: 'duration' }, ['b', 'c']],
  [{ strategy: 'quota', maxSize: 15 }, ['c']],
  [{ strategy: 'quota' }, ['a', 'b', 'c']],
  [{ strategy: 'all' }, []],
  [{ strategy: 'other' }, ['a', 'b', 'c']],
])('deletes by %j from the oldest on', async (settings, expected) => {
  // By duration `b`, exactly a day old, still stays. With a quota of 15, the 30 bytes shrink to 20
  // without `a` and to 10 without `b`, so `c` is left.
  const { service, left } = await fill()
  Object.assign(service.deletionSettings, settings)
  await service.deleteExpiredFiles()
  expect(left()).toEqual(expected)
  expect([...phone.files.keys()].filter((address) => /\/[abc]$/.test(address))).toHaveLength(
    expected.length,
  )
})

it('keeps the record of a file that it cannot remove, and refuses a second run meanwhile', async () => {
  const { service, left } = await fill()
  phone.files.delete(`${FAKE_ROOT}b`)
  // Not awaited, so that the first run is still busy when the second one asks.
  const running = service.deleteExpiredFiles({ strategy: 'all' })
  await expect(service.deleteExpiredFiles()).rejects.toThrow(
    'an operation is currently in progress',
  )
  await expect(running).rejects.toMatchObject({ code: 1 })
  expect(left()).toEqual(['b'])
  expect(await start().deleteExpiredFiles()).toBeNull()
})
