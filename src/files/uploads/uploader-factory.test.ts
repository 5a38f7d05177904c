/*
 * Runs the uploader against an in-memory queue, a position that stays open until a test settles
 * it, and spied toasts. Each test calls `build` for a fresh set, hands a selection to `onSuccess`,
 * then checks what was queued, sent or shown. A camera photo is queued at once but sent only after
 * the position settles, so those tests check the queue, settle the position and let the clock run
 * pending work.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { buildUploaderFactory, type UploaderOptions } from './uploader-factory'

const coords = {
  latitude: 53.7,
  longitude: -2.1,
  accuracy: 5,
  altitude: null,
  altitudeAccuracy: null,
  heading: 90,
}

// Months count from zero, so 2 is March and the photo's moment reads 2024:03:05 14:07:09.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 14, 7, 9) })
})
afterEach(() => vi.useRealTimers())

function build(options: Partial<UploaderOptions> = {}) {
  const records = new Map<number, Record<string, unknown>>()
  const queue = {
    addFile: vi.fn((_file: File, data: object) => {
      // The first file finds size 0 and gets key 1, which is also the size returned after it is
      // stored.
      records.set(records.size + 1, { ...data })
      return records.size
    }),
    // Replaces the metadata outright, while the real queue merges it and lets known values win.
    addMetadata: (key: number, metadata: object) =>
      Object.assign(records.get(key) ?? {}, { metadata }),
    getFileData: (key: number) => records.get(key),
    upload: vi.fn(async () => 'sent'),
  }
  let tellPosition!: (position: object) => void
  let fail!: (error: unknown) => void
  // The executor runs synchronously, so both functions are set before `build` returns.
  const position = new Promise<object>((resolve, reject) => {
    tellPosition = resolve
    fail = reject
  })
  const $toast = { showMessage: vi.fn(), showI18nMessage: vi.fn() }
  const factory = buildUploaderFactory(
    queue as never,
    { getCurrentPosition: () => position } as never,
    $toast as never,
  )
  let count = 0
  const uploader = factory({
    getModelId: () => 'r1',
    getFilename: () => 'Roof',
    // The uploader spreads this request first, so `getFilename` overrides the filename with
    // 'Roof'.
    generateFileRequest: () => ({ path: `o1/${++count}`, filename: 'unused' }),
    getLocals: () => ({ id: 'r1' }),
    ...options,
  })
  return { uploader, queue, records, $toast, tellPosition, fail }
}

const photo = new File(['x'], 'a.jpg')

it('queues a photo at once, and sends it when its place is known', async () => {
  const { uploader, queue, records, tellPosition } = build()
  expect(uploader.onSuccess({ file: photo, uri: 'file:///a.jpg' }, true)).toBeUndefined()
  expect(records.get(1)).toMatchObject({
    path: 'o1/1',
    modelId: 'r1',
    filename: 'Roof',
    fileUri: 'file:///a.jpg',
    onSuccessLocals: { id: 'r1' },
    metadata: { DateTimeOriginal: '2024:03:05 14:07:09' },
    isLocating: true,
  })
  expect(queue.upload).not.toHaveBeenCalled()
  // A position that comes after twenty seconds must still end up in the metadata.
  await vi.advanceTimersByTimeAsync(20_000)
  tellPosition({ position: { coords, timestamp: 77 } })
  // Advancing by nothing still flushes promise callbacks, which carries the upload past its
  // awaits.
  await vi.advanceTimersByTimeAsync(0)
  expect(queue.upload).toHaveBeenCalledWith(1)
  expect(records.get(1)?.metadata).toEqual({
    DateTimeOriginal: '2024:03:05 14:07:09',
    TimeZoneOffset: -new Date().getTimezoneOffset(),
    GPSLatitude: 53.7,
    GPSLongitude: -2.1,
    GPSAccuracy: 5,
    GPSAltitude: null,
    GPSAltitudeAccuracy: null,
    GPSImgDirection: 90,
    GPSImgDirectionRef: 'T',
    GPSTimestamp: 77,
  })
})

it('sends a photo without its place when there is none to be had', async () => {
  vi.spyOn(console, 'warn').mockReturnValueOnce()
  const { uploader, queue, $toast, fail } = build()
  uploader.onSuccess({ file: photo }, true)
  fail(new Error('no position'))
  await vi.advanceTimersByTimeAsync(0)
  expect(queue.upload).toHaveBeenCalledWith(1)
  expect($toast.showMessage).toHaveBeenCalledWith('Failed to retrieve GPS data!', null, 'error')
})

it('gives each of several files a place of its own', async () => {
  const started = vi.fn()
  const { uploader, records } = build({
    onSuccessLocals: { id: 'fixed' },
    afterUploadStarted: started,
  })
  const files = [photo, photo, photo]
  expect(await uploader.onSuccess({ files, uri: 'file:///one' })).toEqual(['sent', 'sent', 'sent'])
  // An address belongs to a single file, so a list drops it.
  expect([...records.values()].map(({ path, fileUri }) => [path, fileUri])).toEqual([
    ['o1/1', undefined],
    ['o1/2', undefined],
    ['o1/3', undefined],
  ])
  expect(records.get(3)?.onSuccessLocals).toEqual({ id: 'fixed' })
  expect(started.mock.calls[2]).toEqual([records.get(3), photo, 3])
})

it('sends no empty file, and says so', async () => {
  const { uploader, queue, $toast } = build()
  const empty = new File([], 'empty.pdf')
  expect(await uploader.onSuccess({ files: [empty, photo, empty] })).toEqual(['sent'])
  const copy = new File([], '-O1.pdf')
  // The toast prefers the name passed with the selection to that of the copy, '-O1.pdf'.
  await uploader.onSuccess({ file: copy, uri: 'file:///-O1.pdf', name: 'plan.pdf' }, true)
  expect(queue.addFile.mock.calls.map(([file]) => file)).toEqual([photo])
  expect($toast.showI18nMessage.mock.calls.map(([{ messageParams }]) => messageParams)).toEqual([
    { name: 'empty.pdf', count: 2 },
    { name: 'plan.pdf', count: 1 },
  ])
})

// Each row is an argument list, so the first passes the array `[photo]`, not the photo. An empty
// `files` has length 0 and falls through to the same rejection.
it.each([[[photo]], [{ files: [] }], [null], ['cancelled']])('refuses %j', async (selection) => {
  const { uploader, queue } = build()
  await expect(uploader.onSuccess(selection)).rejects.toThrow(
    'Must provide a file or FileList to upload',
  )
  expect(queue.addFile).not.toHaveBeenCalled()
})
