/*
 * Runs the thumbnail finder against a fake IndexedDB, with stubs for the signed addresses, the
 * local files and the conversion to base 64. Copies are written in the background, so the tests
 * ask again until the stored copy turns up. The stored copies are not cleared between tests, which
 * is why every picture gets an id of its own.
 */
import 'fake-indexeddb/auto'
import { BehaviorSubject, firstValueFrom } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { offlineImages, ZirezovoUtil } from './offline-images'
import type { PictureSizes } from './previews'
import { buildThumbnailFinder } from './thumbnails'

/**
 * This comes to 42 characters, above the 31 that the store demands before it gives a copy back.
 */
const COPY = `data:image/png;base64,${'x'.repeat(20)}`
const OPTIONS = { targetWidth: 200, targetHeight: 200, type: 'crop' }

const getFilePreviewUrl = vi.fn(
  async (_id: string, _type: string, preview: string) => `signed-${preview}`,
)
const locals = new Map<string, { url: string }>()
const find = buildThumbnailFinder({
  awsS3RequestService: { getFilePreviewUrl } as never,
  FileUrlCache: {
    get: (id: string) => locals.get(id) ?? null,
    remove: (id: string) => locals.delete(id),
  } as never,
})

const change$ = new BehaviorSubject(null)
let count = 0
const buildPicture = (sizes: PictureSizes) => ({
  $id: `f${++count}`,
  getUrl: async () => 'whole',
  $observe: () => change$,
  md: { ImageWidth: 4000, ImageHeight: 3000 },
  ...sizes,
})
const thumbnailOf = (picture: ReturnType<typeof buildPicture>) =>
  firstValueFrom(find(picture, OPTIONS))

beforeEach(() => {
  getFilePreviewUrl.mockClear()
  vi.spyOn(ZirezovoUtil, 'getImageBase64String').mockResolvedValue(COPY)
})

it('keeps a copy of a thumbnail, and shows it from then on', async () => {
  const picture = buildPicture({ tb: { a: { w: 200, h: 200, name: 'shared' } } })
  const other = buildPicture({ tb: { b: { w: 200, h: 200, name: 'shared' } } })
  expect(await thumbnailOf(picture)).toBe('signed-a')
  await vi.waitFor(async () => expect(await thumbnailOf(picture)).toBe(COPY))
  // Both thumbnails carry the same name, but the key also holds the picture's id, so the copy of
  // the first is not shown for the second.
  expect(await thumbnailOf(other)).toBe('signed-b')

  // With 12 characters this is too short to count as a copy, so the finder asks for a signed
  // address again.
  await offlineImages.put(`${picture.$id}/shared`, 'data:damaged')
  expect(await thumbnailOf(picture)).toBe('signed-a')
})

it('waits for a thumbnail that is still to be made, as long as somebody wants it', async () => {
  const picture = buildPicture({})
  const seen = vi.fn()
  const leaving = vi.fn()
  const waiting = find(picture, OPTIONS).subscribe(seen)
  find(picture, OPTIONS).subscribe(leaving).unsubscribe()
  await new Promise((done) => setTimeout(done, 50))
  expect(seen).not.toHaveBeenCalled()
  // The finder reads the picture again after the change, so the test alters the same object. At 50
  // pixels the new thumbnail is too small for 200, and the whole file comes instead.
  picture.tb = { small: { w: 50, h: 50 } }
  change$.next(null)
  await vi.waitFor(() => expect(seen).toHaveBeenCalledWith('whole'))
  expect(leaving).not.toHaveBeenCalled()
  expect(waiting.closed).toBe(true)
})

it('shows a new picture from the device until its thumbnail is there', async () => {
  const picture = buildPicture({ tb: { a: { w: 200, h: 200 } } })
  locals.set(picture.$id, { url: 'data:local' })
  expect(await thumbnailOf(picture)).toBe('data:local')
  await vi.waitFor(() => expect(locals.has(picture.$id)).toBe(false))
  await vi.waitFor(async () => expect(await thumbnailOf(picture)).toBe(COPY))
})
