/*
 * Checks that uploads, their keys and their counter outlast restarts of the app. A fake device
 * holds a local and an indexed store in memory, and each call of start() builds a new store on
 * that same device, as the next run would. The clock is fake, so the tests move it themselves to
 * let paused writes, retries and time limits come due. Some put one copy back to an earlier state,
 * or make its writes fail, to see which copy the next run takes.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import { FAKE_ROOT, installFakePhone } from '~/platform/phone-bridge/fake-phone'
import { PENDING, type PendingUploadRecord, UPLOADED, UPLOADING } from './pending-upload'
import { buildDevice } from './test-device'
import { FileDataCacheService } from './upload-store'

/**
 * Vitest lifts vi.mock above the imports, so what its factory uses must be hoisted as well. The
 * flag is read at each call, which lets a test switch to the browser before start().
 */
const target = vi.hoisted(() => ({ isPhone: true }))
vi.mock('~/core-utilities/build-target', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isPhoneBuild: () => target.isPhone,
}))

const { FILES_KEY, COUNTER_KEY } = FileDataCacheService
const OLDER = 'persistent-file-uploader-cache'

let device: ReturnType<typeof buildDevice>
let phone: ReturnType<typeof installFakePhone>

beforeEach(() => {
  vi.useFakeTimers()
  device = buildDevice()
  phone = installFakePhone()
  target.isPhone = true
})
afterEach(async () => {
  // Such as the next try to store what found no room.
  await vi.runOnlyPendingTimersAsync()
  phone.remove()
  vi.useRealTimers()
})

/**
 * Path and dateCreated follow the key because the store takes two records that share both for the
 * same upload.
 */
const record = (key: number, more: Partial<PendingUploadRecord> = {}) =>
  ({ key, path: `o1/${key}`, dateCreated: key, uploadStatus: PENDING, ...more }) as never

async function start() {
  const store = new FileDataCacheService(device.startCache(), device.startCacheFactory())
  const loading = store.init()
  // This comes before the await: with the clock standing still, the 30 000 ms after which the
  // store gives up on a silent device would never pass.
  await vi.advanceTimersByTimeAsync(device.isSilent ? 30_000 : 0)
  await loading
  const add = (more?: Partial<PendingUploadRecord>) => {
    const key = store.generateKey()
    store.getFileCache()[key] = record(key, more)
    store.flush()
    return key
  }
  const paths = () =>
    Object.entries(store.getFileCache()).map(([key, { path }]) => `${key} ${path}`)
  return { store, add, paths }
}

/** Ends a run of the app, once all it has begun to write is stored. */
const settle = () => vi.advanceTimersByTimeAsync(2000)

it('keeps uploads over a restart, but neither their notes nor that they were on their way', async () => {
  const { add } = await start()
  add({ uploadStatus: UPLOADING, noteId: 4, fileUri: `${FAKE_ROOT}o1/a.jpg` })
  add({ uploadStatus: UPLOADED, fileId: 'f1' })
  await settle()
  expect(JSON.parse(device.local.get(FILES_KEY) ?? '')[1].fileUri).toBe('o1/a.jpg')
  // An update of the app moves its folder.
  phone.cordova.file.dataDirectory = 'file:///moved/'

  const next = await start()
  expect(Object.values(next.store.getFileCache())).toEqual([
    { ...(record(1) as object), fileUri: 'file:///moved/o1/a.jpg' },
    record(2, { uploadStatus: UPLOADED, fileId: 'f1' }),
  ])
  expect(next.add()).toBe(3)
})

it('never gives a key that a stored upload has', async () => {
  device.indexed.set(FILES_KEY, { 3: record(3), 7: record(7) })
  device.indexed.set(COUNTER_KEY, 6)
  const { add, paths } = await start()
  // The stored counter is behind the table, so the highest key counts: the maximum of 6, 3 and 7
  // is 7, and the next key is 8.
  expect(add()).toBe(8)
  expect(paths()).toEqual(['3 o1/3', '7 o1/7', '8 o1/8'])
})

it('joins what was added before the stored uploads were read', async () => {
  device.indexed.set(FILES_KEY, { 1: record(1, { path: 'old' }) })
  const store = new FileDataCacheService(device.startCache(), device.startCacheFactory())
  const key = store.generateKey()
  store.getFileCache()[key] = record(key, { path: 'new', dateCreated: 9 })
  store.flush()
  await store.init()
  // Both uploads claim key 1. The one added on this page keeps it, and the stored one moves to the
  // next free key, 2.
  expect(Object.entries(store.getFileCache()).map(([key, { path }]) => [key, path])).toEqual([
    ['1', 'new'],
    ['2', 'old'],
  ])
  await settle()
  expect(Object.keys(device.indexed.get(FILES_KEY) as object)).toEqual(['1', '2'])
})

it('loses no upload to an indexed store that is silent for one run', async () => {
  device.indexed.set(FILES_KEY, { 1: record(1, { path: 'old' }) })
  device.isSilent = true
  const silent = await start()
  silent.add({ path: 'new', dateCreated: 9 })
  expect(silent.paths()).toEqual(['1 new'])
  await settle()

  device.isSilent = false
  const next = await start()
  expect(
    next
      .paths()
      .map((entry) => entry.slice(2))
      .sort(),
  ).toEqual(['new', 'old'])
  await settle()
  // The second run has joined both uploads into one table and removed the separate one, so a third
  // run must not add the new upload again.
  expect((await start()).paths()).toHaveLength(2)
})

it('takes the later copy after the device went down before local storage was on its disk', async () => {
  const { add } = await start()
  add()
  await settle()
  // Holds the first upload only. Put back later, it gives local storage the lower revision, so the
  // indexed copy with both uploads is taken.
  const onDisk = new Map(device.local)
  add()
  await settle()
  device.local.clear()
  for (const [key, text] of onDisk) device.local.set(key, text)
  expect((await start()).paths()).toHaveLength(2)
})

it('takes the copy in local storage where the indexed store had no room for the latest uploads', async () => {
  const { add } = await start()
  add()
  await settle()
  const { set } = device.indexed
  // Only the table is turned away. Its revision is written after it, so the indexed store keeps
  // the earlier one and local storage counts as later.
  device.indexed.set = (key, value) => {
    if (key === FILES_KEY) throw new DOMException('No room', 'QuotaExceededError')
    return set.call(device.indexed, key, value)
  }
  add()
  await settle()
  device.indexed.set = set
  expect((await start()).paths()).toHaveLength(2)
})

it('writes the uploads again until the indexed store has them: local storage may reach the disk late', async () => {
  const { add } = await start()
  await settle()
  const onDisk = new Map(device.local)
  const failing = vi.spyOn(device.indexed, 'set').mockImplementation(() => {
    throw new DOMException('The connection is lost', 'UnknownError')
  })
  add()
  await settle()
  expect(currentOf(unstoredReason$)).toBe('unsent.unstored.message')
  failing.mockRestore()
  await vi.advanceTimersByTimeAsync(5000)
  expect(currentOf(unstoredReason$)).toBeUndefined()
  // Local storage goes back to the time before the upload, so the one found next can only come
  // from the repeated write to the indexed store.
  device.local.clear()
  for (const [key, text] of onDisk) device.local.set(key, text)
  expect((await start()).paths()).toHaveLength(1)
})

it('moves what an earlier version has left, once', async () => {
  const older = device.startCacheFactory()(OLDER)
  older.put(`${OLDER}-FILE_DATA`, { 1: record(1, { uploadStatus: UPLOADING, noteId: 2 }) })
  older.put(`${OLDER}-COUNTER`, 12)
  older.flush?.()
  const left = device.local.get(`$PersistentCacheFactory_CACHE${OLDER}`) as string

  const { store, add, paths } = await start()
  expect(store.getFileCache()).toEqual({ 1: record(1) })
  expect(add()).toBe(13)
  delete store.getFileCache()[1]
  store.flush()
  await settle()
  expect([...device.local.keys()].join()).not.toContain(OLDER)

  // The app was killed before the older entries had left the disk.
  device.local.set(`$PersistentCacheFactory_CACHE${OLDER}`, left)
  // The new table exists by now, so the older files are passed over. Upload 1, deleted above,
  // stays away, and only the one with key 13 is left.
  expect((await start()).paths()).toEqual(paths())
})

it('writes nothing in the browser, where keys begin anew with each page', async () => {
  target.isPhone = false
  for (const _page of ['first', 'second']) {
    expect((await start()).add()).toBe(1)
    await settle()
  }
  expect([device.local.size, device.indexed.size]).toEqual([0, 0])
})

it('stores the counter twice for ten keys in one second', async () => {
  const { store } = await start()
  const written: number[] = []
  const { set } = device.indexed
  device.indexed.set = (key, value) => {
    if (key === COUNTER_KEY) written.push(value as number)
    return set.call(device.indexed, key, value)
  }
  for (let count = 0; count < 10; count += 1) store.generateKey()
  await settle()
  // The first key is written at once, as 1. The other nine fall into the pause of a second, which
  // ends with one write of the latest value, 10.
  expect(written).toEqual([1, 10])
})
