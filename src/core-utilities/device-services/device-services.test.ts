/*
 * Exercises the device services against a fake phone and in a plain browser, and the position
 * request against a fake store. Captured files are followed from the phone's cache into the app's
 * own storage, through moves that fail, full storage, cancelled shots and forbidden cameras. The
 * fake phone is put in place anew for each phone test, because many tests overwrite its functions.
 * Waits are checked with fake timers, one millisecond before and at their end.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { CameraForbidden, type PictureOptions } from '~/platform/phone-bridge'
import { FAKE_ROOT, FAKE_SHARED, installFakePhone } from '~/platform/phone-bridge/fake-phone'
import type { Services } from '~/platform/services'
import { buildGetCurrentPosition } from './current-position'
import { getDeviceType, getDeviceVersion, platform } from './device'
import { buildDeviceServicesImpl } from './device-services'

const $log = { debug() {}, error: vi.fn() } as unknown as Services['$log']
/**
 * Shared by all tests and changed by some, so `afterEach` sets `copyToGallery` back.
 */
const settings = {
  copyToGallery: true,
  correctOrientation: true,
  getCameraSettings: () => ({ jpgQuality: 60, cameraResolution: 1600 }),
}

/**
 * Each call starts its own key count, which makes file names predictable: the first key of any
 * build is `key1`.
 */
const build = () => {
  const FirebaseUtil = {
    count: 0,
    generateKey() {
      this.count += 1
      return `key${this.count}`
    },
  }
  return buildDeviceServicesImpl($log, settings as never, FirebaseUtil as never)
}

describe('in a phone', () => {
  let phone: ReturnType<typeof installFakePhone>

  beforeEach(() => {
    phone = installFakePhone()
    vi.spyOn(platform, 'isAndroid').mockReturnValue(true)
    vi.spyOn(console, 'log').mockImplementation(() => {})
  })
  // Restoring the mocks does not touch `settings`, a plain object, hence the line for it.
  afterEach(() => {
    phone.remove()
    vi.useRealTimers()
    vi.restoreAllMocks()
    settings.copyToGallery = true
  })

  it.each([
    // The first key names the copy in the gallery.
    ['capturePhoto', 'key2.jpg'],
    ['captureVideoStream', 'key1.mp4'],
    ['selectPhotoFromGallery', 'key1.jpg'],
    ['captureMobileFile', 'key1.pdf'],
  ] as const)('%s keeps a copy in the app’s own storage', async (operation, name) => {
    // The folder is written awkwardly on purpose: "/o1/./p:1/" has to end up as "o1/p1/", without
    // the outer slashes, the dot segment and the colon.
    const result = await build()[operation]?.('/o1/./p:1/', 'ignored')
    expect(result?.uri).toBe(`${FAKE_ROOT}o1/p1/${name}`)
    expect(result?.file?.name).toBe(name)
    expect(result?.name).toBe(operation === 'captureMobileFile' ? 'plan.pdf' : undefined)
    expect([...phone.files.keys()]).toContain(result?.uri)
    // A shot takes no room twice.
    const isLeft = ['photo.jpg', 'clip.mp4'].some((shot) =>
      phone.files.has(`file:///cache/${shot}`),
    )
    // A picked picture stays where it was, since it is not a fresh shot; a captured photo or video
    // is gone from the cache once stored.
    expect(isLeft).toBe(operation === 'selectPhotoFromGallery')
  })

  it.each([['moves'], ['does not move']])(
    'tells where a video lies before a phone %s it, which may look at it first',
    async (way) => {
      const { resolveLocalFileSystemURL: resolve } = phone
      // The fourth argument of `moveTo` is its error callback, after the parent, the new name and
      // the success callback.
      const refuse = (...answer: unknown[]) => (answer[3] as (error: unknown) => void)({ code: 9 })
      if (way === 'does not move')
        (globalThis as unknown as typeof phone).resolveLocalFileSystemURL = (url, succeed, fail) =>
          resolve(url, (entry) => succeed(Object.assign(entry, { moveTo: refuse }) as never), fail)
      const [shot, stored] = ['file:///cache/clip.mp4', `${FAKE_ROOT}p/key1.mp4`]
      const captureVideo = phone.navigator.device.capture.captureVideo
      const getFormatData = vi.fn()
      // The added `getFormatData` never answers, so the capture can go on only when its wait of
      // 1000 ms runs out.
      phone.navigator.device.capture.captureVideo = (succeed) =>
        captureVideo(([video]) => succeed([{ ...video, getFormatData } as never]))
      // Must come before the capture, or its wait would run on the real clock.
      vi.useFakeTimers()
      const places: unknown[] = []
      const capture = build().captureVideoStream?.('p', null, (place) => {
        // Notes with each place whether the shot still exists at that very moment, which is what
        // proves the order of telling and moving.
        places.push([place, phone.files.has(shot)])
      })
      await vi.advanceTimersByTimeAsync(999)
      expect([places, getFormatData.mock.calls.length]).toEqual([[[shot, true]], 1])
      await vi.advanceTimersByTimeAsync(1)
      expect((await capture)?.uri).toBe(stored)
      // The stored place is told while the shot is still in the cache, whether the move then
      // succeeds or is refused.
      expect(places).toEqual([
        [shot, true],
        [stored, true],
      ])
      expect(phone.files.has(shot)).toBe(false)
    },
  )

  it('takes pictures as the settings want them', async () => {
    const getPicture = vi.spyOn(phone.navigator.camera, 'getPicture')
    await build().capturePhoto?.('p')
    await build().selectPhotoFromGallery?.('p', null, true)
    // The options are the third argument of `getPicture`, after its two callbacks. The one
    // `cameraResolution` of 1600 limits both width and height.
    const [photo, picked] = getPicture.mock.calls.map((call) => (call as unknown[])[2])
    const common = { quality: 60, targetWidth: 1600, targetHeight: 1600, correctOrientation: true }
    expect(photo).toMatchObject({ ...common, sourceType: 1, mediaType: 0 })
    expect(picked).toMatchObject({ ...common, sourceType: 2, mediaType: 2 })
  })

  it('copies photos into the gallery when asked to, and waits for that no longer than 1500 ms', async () => {
    const album = `${FAKE_SHARED}Pictures/Orlin Projects/`
    settings.copyToGallery = false
    await build().capturePhoto?.('p')
    // With the setting off, not even the album's folder is made.
    expect(phone.files.has(album)).toBe(false)
    settings.copyToGallery = true
    await build().capturePhoto?.('p')
    // A second build counts from one again, and its first key goes to the gallery copy.
    expect(phone.files.get(`${album}key1.jpg`)?.size).toBe(7)

    const phonePage = globalThis as unknown as { resolveLocalFileSystemURL: typeof resolve }
    const resolve = phone.resolveLocalFileSystemURL
    // For the shared storage this returns without calling either callback, so the gallery copy
    // hangs and only the time limit can end the wait.
    phonePage.resolveLocalFileSystemURL = (address, ...answer) =>
      address === FAKE_SHARED || resolve(address, ...answer)
    vi.useFakeTimers()
    const isDone = vi.fn()
    build().capturePhoto?.('p').then(isDone)
    await vi.advanceTimersByTimeAsync(1499)
    expect(isDone).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(isDone).toHaveBeenCalled()
  })

  // Callers of `capturePhoto` must look at the result itself, as a failure arrives there and not
  // as a rejection. The other two reject with the same error.
  it('gives the error of a cancelled photo as the result, but rejects a cancelled video', async () => {
    const cancel = ((_: unknown, fail: (error: unknown) => void) =>
      fail('No Image Selected')) as () => void
    phone.navigator.camera.getPicture = cancel
    phone.navigator.device.capture.captureVideo = cancel
    const { capturePhoto, captureVideoStream, selectPhotoFromGallery } = build()
    expect(await capturePhoto?.('p')).toBe('No Image Selected')
    await expect(captureVideoStream?.('p')).rejects.toBe('No Image Selected')
    await expect(selectPhotoFromGallery?.('p')).rejects.toBe('No Image Selected')
    // A capture that succeeds with an empty list counts as a failure too.
    phone.navigator.device.capture.captureVideo = (succeed) => succeed([])
    await expect(captureVideoStream?.('p')).rejects.toThrow('No file captured')
  })

  it('keeps a shot also where its storage is full, and names a camera that finds no room', async () => {
    const { resolveLocalFileSystemURL: resolve } = phone
    // Refuses the move with code 10. The photo is then given at its place in the cache instead of
    // being lost.
    const full = (...answer: unknown[]) => (answer[3] as (error: unknown) => void)({ code: 10 })
    ;(globalThis as unknown as typeof phone).resolveLocalFileSystemURL = (url, succeed, fail) =>
      resolve(url, (entry) => succeed(Object.assign(entry, { moveTo: full }) as never), fail)
    const { capturePhoto } = build()
    expect((await capturePhoto?.('p'))?.uri).toBe('file:///cache/photo.jpg')
    phone.navigator.camera.getPicture = ((_: unknown, fail: (error: unknown) => void) =>
      fail('Error capturing image: write failed: ENOSPC')) as () => void
    // A camera reports lack of room as a text containing ENOSPC; it is turned into an object with
    // the same code 10.
    expect(await capturePhoto?.('p')).toMatchObject({ code: 10 })
  })

  // The two plugins refuse differently, one with the bare number 20 and the other with an object
  // of code 4. Both become `CameraForbidden`, resolved for a photo and rejected for a video.
  it('knows a camera that the app may not use', async () => {
    phone.navigator.camera.getPicture = ((_: unknown, fail: (error: unknown) => void) =>
      fail(20)) as () => void
    phone.navigator.device.capture.captureVideo = ((_: unknown, fail: (error: unknown) => void) =>
      fail({ code: 4 })) as () => void
    const { capturePhoto, captureVideoStream } = build()
    expect(await capturePhoto?.('p')).toBeInstanceOf(CameraForbidden)
    await expect(captureVideoStream?.('p')).rejects.toBeInstanceOf(CameraForbidden)
  })

  it('names the errors of the phone’s file system', async () => {
    // No such file exists in the fake phone, so looking it up fails after the camera has
    // succeeded.
    phone.navigator.camera.getPicture = (succeed) => succeed('file:///nowhere.jpg')
    expect(await build().capturePhoto?.('p')).toEqual({
      fileError: 'NOT_FOUND_ERR',
      message: 'Not found',
    })
  })

  it('leaves the copy to the camera of an iPhone, which saves no picture that was picked', async () => {
    // Undoes the answer that `beforeEach` gives, so that just one platform is claimed.
    vi.spyOn(platform, 'isAndroid').mockReturnValue(false)
    vi.spyOn(platform, 'isIOS').mockReturnValue(true)
    const getPicture = vi.spyOn(phone.navigator.camera, 'getPicture')
    await build().capturePhoto?.('p')
    await build().selectPhotoFromGallery?.('p')
    settings.copyToGallery = false
    await build().capturePhoto?.('p')
    expect(
      getPicture.mock.calls.map(
        (call) => ((call as unknown[])[2] as PictureOptions).saveToPhotoAlbum,
      ),
    ).toEqual([true, false, false])
  })

  it('knows its foreground, its connection and its version', () => {
    const { inForeground, isHighSpeed, isOnline } = build()
    document.dispatchEvent(new Event('pause'))
    expect(inForeground()).toBe(false)
    document.dispatchEvent(new Event('resume'))
    expect(inForeground()).toBe(true)
    // Changes the connection under services that are already built, so they have to look at it on
    // each call.
    const ask = (type: string) => {
      phone.navigator.connection.type = type
      return [isOnline(), isHighSpeed?.()]
    }
    expect([ask('wifi'), ask('2g'), ask('none')]).toEqual([
      [true, true],
      [true, false],
      [false, false],
    ])
    expect(getDeviceType()).toBe('android')
  })
})

describe('in a browser', () => {
  it('lacks what only a phone has', () => {
    const services = build()
    // The keys are absent, not merely undefined, which is why callers use `?.` on these
    // operations.
    expect('isHighSpeed' in services || 'capturePhoto' in services).toBe(false)
    expect([services.inForeground(), services.supportsCamera(), getDeviceVersion()]).toEqual([
      true,
      false,
      '',
    ])
  })

  it.each([
    ['Mozilla/5.0 Chrome/120.0', 'chrome'],
    ['Mozilla/5.0 Firefox/120.0', null],
  ])('%s is the device type %s', (userAgent, type) => {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent)
    expect(getDeviceType()).toBe(type)
  })
})

describe('getCurrentPosition', () => {
  // Actions are plain strings here, so that their order can be compared. `state$` gives its null
  // payload at once to whoever subscribes, and the request has to skip it.
  const buildTracking = () => {
    const state$ = new BehaviorSubject<{ last: object | null }>({ last: null })
    const actions: string[] = []
    const tracking = {
      getTrackLocation: ({ last }: { last: object | null }) => ({ lastPositionPayload: last }),
      registerTracking: ({ key }: { key: string }) => `register ${key}`,
      deregisterTracking: ({ key }: { key: string }) => `deregister ${key}`,
    }
    const $ngRedux = {
      state$,
      getState: () => state$.value,
      dispatch: (action: string) => actions.push(action),
    }
    const getCurrentPosition = buildGetCurrentPosition(
      $ngRedux as never,
      {
        get: () => tracking,
      } as never,
    )
    return { state$, actions, getCurrentPosition }
  }
  const register = 'register getCurrentPosition'
  const deregister = 'deregister getCurrentPosition'

  beforeEach(() => {
    vi.useFakeTimers()
    // Vitest runs a function returned from `beforeEach` as the cleanup after each test.
    return () => vi.useRealTimers()
  })

  it('asks once for all who wait, and gives a failed reading too', async () => {
    const { state$, actions, getCurrentPosition } = buildTracking()
    const first = getCurrentPosition()
    expect(getCurrentPosition()).toBe(first)
    // Registration is put off with `setTimeout`, so nothing is dispatched during the call itself.
    expect(actions).toEqual([])
    await vi.advanceTimersByTimeAsync(1)
    expect(actions).toEqual([register])
    state$.next({ last: { err: 'denied' } })
    expect(await first).toEqual({ err: 'denied' })
    // The request attaches its own cleanup to the promise before handing it out, so `deregister`
    // is already there when this await goes on.
    expect(actions).toEqual([register, deregister])
    expect(await getCurrentPosition()).toEqual({ err: 'denied' })
    // The payload is now in the state, so the later call is answered from it without registering
    // again.
    expect(actions).toHaveLength(2)
  })

  it('gives up after 35 s, and begins anew at the next call', async () => {
    const { actions, getCurrentPosition } = buildTracking()
    // The expectation is attached before time moves on; otherwise the rejection would come with
    // nobody handling it.
    const outcome = expect(getCurrentPosition()).rejects.toThrow(/timeout/i)
    await vi.advanceTimersByTimeAsync(35_000)
    await outcome
    // This second request is left open, and the empty `catch` keeps a late rejection from failing
    // the run.
    getCurrentPosition().catch(() => {})
    await vi.advanceTimersByTimeAsync(1)
    // The third action shows that the failed request was forgotten: the next call did not get the
    // old rejected promise.
    expect(actions).toEqual([register, deregister, register])
  })
})
