/*
 * Checks that a wipe leaves the device empty although writes are under way, the database fails or
 * another tab started it. A page load is imitated by importing the storage modules afresh, while
 * localStorage and the fake IndexedDB live on, so a later page finds what an earlier one left.
 * Only localStorage is cleared before each test; entries in IndexedDB stay until a wipe removes
 * them.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, it, vi } from 'vitest'

/**
 * The same name as in `localForageConfig`, so these stores share a database with `asyncStorage`.
 */
const database = { name: 'OrlinProjects' }

/** The storage modules as a newly loaded page has them. */
const loadPage = async () => {
  // Without the reset the import would return the cached modules, with their old stop flag and an
  // `earlierWipe` that has already settled.
  vi.resetModules()
  return import('.')
}

beforeEach(() => localStorage.clear())

it('leaves nothing behind, whatever still writes while the wipe runs', async () => {
  // This store is never opened by the page that wipes, so the wipe cannot rely on the stores it
  // knows.
  const earlier = await loadPage()
  await earlier
    .createIndexedStore({ ...database, storeName: 'opened-by-an-earlier-page' })
    .setItem('image', 'data:')

  const page = await loadPage()
  const log = page.createIndexedStore({
    ...database,
    storeName: 'log',
    driver: 'lruStorage',
    cacheSize: 5,
    lruIndex: 'log-idx',
  })
  await page.asyncStorage.setItem('token', 'secret')
  page.storage.set('REDUX_userPrefs', { userId: 'u1' })
  const begunBefore = log.setItem('timerLog-1', 'entry')
  // Writes are stopped before the first await in here, so the calls that follow already meet the
  // stop. The read is among them because reading from an LRU store also notes a use.
  const wiped = page.wipeDevice()
  const begunAfter = [
    page.asyncStorage.setItem('token', 'refreshed'),
    log.setItem('timerLog-2', 'entry'),
    log.getItem('timerLog-1'),
  ]
  page.storage.set('REDUX_userPrefs', { userId: 'u1' })
  await Promise.all([wiped, begunBefore, ...begunAfter])

  expect(localStorage).toHaveLength(0)
  const next = await loadPage()
  for (const storeName of ['redux-storage', 'log', 'log-idx', 'opened-by-an-earlier-page'])
    expect(await next.createIndexedStore({ ...database, storeName }).keys()).toEqual([])
})

it('keeps the entries it is asked to keep', async () => {
  const { asyncStorage, pageStorage, wipeDevice } = await loadPage()
  for (const key of ['uploads', 'token']) {
    pageStorage?.setItem(key, '"text"')
    await asyncStorage.setItem(key, 'text')
  }
  await wipeDevice({ keys: ['uploads'] })
  expect(pageStorage?.keys()).toEqual(['uploads'])
  expect(await asyncStorage.keys()).toEqual(['uploads'])
})

it('ends a wipe that failed at the next start, before anything is read', async () => {
  const page = await loadPage()
  await page.asyncStorage.setItem('token', 'secret')
  const open = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new Error('The disk is gone')
  })
  // Resolves in spite of the failure, which is only logged; the mark stays in local storage for
  // the next page.
  await page.wipeDevice()
  open.mockRestore()
  expect(await page.asyncStorage.getItem('token')).toBe('secret')

  const next = await loadPage()
  // Importing the modules started the unfinished wipe, and this read waits for it.
  expect(await next.asyncStorage.getItem('token')).toBeNull()
  expect(localStorage).toHaveLength(0)
})

it('lets the same page write again when it is told to', async () => {
  const { asyncStorage, resumeDeviceWrites, storage, wipeDevice } = await loadPage()
  await wipeDevice()
  resumeDeviceWrites()
  storage.set('key', 1)
  await asyncStorage.setItem('key', 1)
  expect([storage.get('key'), await asyncStorage.getItem('key')]).toEqual([1, 1])
})

it('stops this tab too when another one wipes the device', async () => {
  const { onWipeElsewhere, storage } = await loadPage()
  vi.useFakeTimers()
  const onEmpty = vi.fn()
  onWipeElsewhere(onEmpty)
  // Browsers send this event only to the other tabs, so the test dispatches it itself. A value
  // that is not null means a wipe has begun, null that its mark was removed.
  const tell = (newValue: string | null) =>
    window.dispatchEvent(new StorageEvent('storage', { key: 'unfinished-device-wipe', newValue }))
  tell('[]')
  storage.set('key', 1)
  expect(localStorage).toHaveLength(0)
  expect(onEmpty).not.toHaveBeenCalled()
  tell(null)
  expect(onEmpty).toHaveBeenCalledOnce()
  // The other tab may be closed before it is done.
  vi.advanceTimersByTime(5000)
  // The null event does not cancel the timer from '[]', so the callback runs a second time after
  // 5000 ms and must bear that.
  expect(onEmpty).toHaveBeenCalledTimes(2)
  vi.useRealTimers()
})
