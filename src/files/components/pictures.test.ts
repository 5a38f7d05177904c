import { createElement } from 'react'
import { BehaviorSubject, of, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { find, openPage, send as sendEvent, settle } from '~/core-components/test-components'
import { Logger } from '~/core-utilities/logging/logger'
import { provideApiToken } from '~/core-utilities/rest-access'
import { offlineImages } from '~/files/domain/offline-images'
import { type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import type { RootState } from '~/state/root-state'
import { getOnline$ } from '~/state/server/online-stream'
import { SERVER_STATUS_STATE } from '~/state/server/server-status'
import { lookUpPicture, type PicturedFile, type PictureResult } from './file-picture'
import { ImageView } from './image-container'
import { getRequestUrl, isInternalUrl, loadPicture, type PictureState } from './server-picture'

vi.mock('~/platform/http-client', () => ({ sendHttpRequest: vi.fn() }))
// Mocked without a factory, its methods return undefined until beforeEach gives them answers.
vi.mock('~/files/domain/offline-images')
vi.mock('~/state/server/online-stream')
provideApiToken(() => 'token')

const stateOf = (isOnline: boolean) =>
  ({ settings: { [SERVER_STATUS_STATE]: { isOnline, isFetching: false } } }) as RootState
const state$ = new BehaviorSubject(stateOf(true))
const send = vi.mocked(sendHttpRequest)

beforeEach(() => {
  vi.useFakeTimers()
  send.mockReset()
  // Tests replace this answer, so it is reset to "no copy on the device"; otherwise a later
  // picture would never reach the server.
  vi.mocked(offlineImages.get).mockReset().mockResolvedValue(null)
  vi.mocked(offlineImages.findAnySize).mockResolvedValue(null)
  vi.mocked(offlineImages.fetch).mockImplementation((_path, url) => of(`copy of ${url}`))
  vi.mocked(getOnline$).mockReturnValue(of(true))
})
afterEach(() => {
  vi.useRealTimers()
})

describe('a picture by its address', () => {
  it.each([
    ['/api/a', true],
    ['//host/a', false],
    ['https://host/a', false],
    ['data:image/png;base64,x', false],
    ['', false],
    [undefined, false],
  ])('%s is asked of the server: %s', (url, isInternal) => {
    // Only a single leading slash counts: '//host/a' starts with one too, but names another host.
    expect(isInternalUrl(url)).toBe(isInternal)
  })

  it('is asked for in the size of its place, or as it is', () => {
    const size = { targetWidth: 88, targetHeight: 44 }
    expect(getRequestUrl({ url: '/x', crop: true, ...size })).toBe(
      '/x?crop=true&height=44&width=88',
    )
    // A width without a height is dropped, as the size is sent only when both are numbers.
    expect(getRequestUrl({ url: '/x', targetWidth: 44 })).toBe('/x')
  })

  const follow = (...given: Parameters<typeof loadPicture>) => {
    const seen: PictureState[] = []
    return { seen, following: loadPicture(...given).subscribe((state) => seen.push(state)) }
  }

  it('is asked for again while the server is away, and not when it refuses', async () => {
    const told = vi.spyOn(Logger.prototype, 'error').mockReturnValue()
    send.mockReturnValue(throwError(() => ({ status: 503 })))
    const { seen } = follow({ url: '/x' }, state$)
    await vi.advanceTimersByTimeAsync(275_000)
    // The first try and ten retries make eleven; the next failure is passed on.
    expect(send).toHaveBeenCalledTimes(11)
    // The steps between show nothing: LOADING is one shared object, so distinctUntilChanged drops
    // its repeats, and a failed try is not told until the last.
    expect(seen).toEqual([
      { url: '', isLoading: true, hasError: false },
      { url: '', isLoading: false, hasError: true },
    ])
    expect(told).toHaveBeenCalledTimes(1)
    told.mockRestore()
    send.mockReset().mockReturnValue(throwError(() => ({ status: 404 })))
    const { seen: refused } = follow({ url: '/x' }, state$)
    // A minute leaves room for a retry, which a 404 must not cause.
    await vi.advanceTimersByTimeAsync(60_000)
    expect(refused.at(-1)?.hasError).toBe(true)
    expect(send).toHaveBeenCalledTimes(1)
  })

  it('is kept on the device, and comes from there the next time', async () => {
    send.mockReturnValue(of({ response: { url: 'https://storage/x' } } as HttpResponse))
    const { seen: first } = follow({ url: '/x', crop: true }, state$)
    // Advancing by 0 ms only lets the pending promises settle, here the look at the device that
    // comes before the request.
    await vi.advanceTimersByTimeAsync(0)
    // The copy is kept under the path with its parameters, not under the storage address, so a
    // cropped picture and a whole one don't replace each other.
    expect(offlineImages.fetch).toHaveBeenCalledExactlyOnceWith('/x?crop=true', 'https://storage/x')
    expect(first.at(-1)?.url).toBe('copy of https://storage/x')
    vi.mocked(offlineImages.get).mockImplementation(async (path) => `data:${path}`)
    const { seen } = follow({ url: '/x', crop: true }, state$)
    await vi.advanceTimersByTimeAsync(0)
    expect(seen.at(-1)?.url).toBe('data:/x?crop=true')
    // Still the one request of the first round: a copy on the device ends the search.
    expect(send).toHaveBeenCalledTimes(1)
  })

  it.each([
    ['the network', false, true],
    ['the server', true, false],
  ])(
    'comes in another size that was seen while %s is away, and then by itself',
    async (_what, hasNetwork, isReached) => {
      const online$ = new BehaviorSubject(hasNetwork)
      const status$ = new BehaviorSubject(stateOf(isReached))
      const answer$ = new Subject<HttpResponse>()
      vi.mocked(getOnline$).mockReturnValue(online$)
      send.mockReturnValue(answer$)
      const { seen: unseen } = follow({ url: '/y' }, status$)
      // Without a network the failure comes at once; with one, only after the 3000 ms of PATIENCE.
      // This wait covers both rows.
      await vi.advanceTimersByTimeAsync(3000)
      expect(unseen.at(-1)?.hasError).toBe(true)
      vi.mocked(offlineImages.findAnySize).mockResolvedValue('data:small')
      const { seen } = follow({ url: '/x' }, status$)
      await vi.advanceTimersByTimeAsync(0)
      expect(seen.at(-1)?.url).toBe('data:small')
      // One of the two was true already, so each row brings back just what it lacked.
      online$.next(true)
      status$.next(stateOf(true))
      expect(unseen.at(-1)?.isLoading).toBe(true)
      expect(seen.at(-1)?.url).toBe('data:small')
      // Both requests share this answer, and neither was sent by hand again.
      answer$.next({ response: { url: 'https://storage/x' } } as HttpResponse)
      expect(seen.at(-1)?.url).toBe('copy of https://storage/x')
    },
  )

  it('shows at once where it is in memory', () => {
    const cache = { get: (key: string) => (key === '/x?crop=true' ? 'data:kept' : undefined) }
    const { seen } = follow({ url: '/x', crop: true }, state$, cache as never)
    // Read without advancing the timers, as a hit in memory is emitted during the subscription
    // itself.
    expect(seen).toEqual([{ url: 'data:kept', isLoading: false, hasError: false }])
    expect(send).not.toHaveBeenCalled()
  })
})

describe('the picture of a file', () => {
  const changes$ = new Subject<void>()
  const build = (more: Partial<PicturedFile> = {}) => {
    const file = {
      $id: 'f',
      s3Status: 'available',
      getUrl: async () => 'whole',
      thumbnailUrl$: vi.fn(() => of('thumbnail')),
      // Stands for the record's change stream; the tests set a field first and then call
      // changes$.next().
      $observe: () => changes$,
      ...more,
    }
    return file
  }
  const look = (...given: Parameters<typeof lookUpPicture>) => {
    const seen: PictureResult[] = []
    lookUpPicture(...given).subscribe((result) => seen.push(result))
    return seen
  }

  it('waits until the content is in storage, and shows nothing of the file before it', () => {
    const file = build({ s3Status: 'pending' })
    const seen = look(file, 'tb', { targetWidth: '44', targetHeight: 44 })
    expect(seen).toEqual([{ source: null, domainImageLoaded: false, domainImageLoading: true }])
    changes$.next()
    // A change that leaves the status pending adds no second state.
    expect(seen).toHaveLength(1)
    file.s3Status = 'available'
    changes$.next()
    expect(seen.at(-1)?.source).toBe('thumbnail')
    // The width went in as the text '44' and arrives as a number.
    expect(file.thumbnailUrl$).toHaveBeenCalledWith({
      targetWidth: 44,
      targetHeight: 44,
      type: 'crop',
    })
  })

  it('comes from the device where that has it, even before it is stored', () => {
    const local = { get: () => ({ url: 'data:new' }) }
    const seen = look(build({ s3Status: 'pending' }), 'tb', {}, local as never)
    expect(seen).toEqual([expect.objectContaining({ source: 'data:new' })])
  })

  it('fits in place of being cropped, and needs a size', () => {
    const file = build()
    // The text 'false' turns cropping off, although it is a truthy string.
    look(file, 'tb', { targetWidth: 1, targetHeight: 1, cropTarget: 'false' })
    expect(file.thumbnailUrl$).toHaveBeenCalledWith(expect.objectContaining({ type: 'fit' }))
    // With one measure missing the look-up ends as loaded, but without a source.
    expect(look(file, 'tb', { targetWidth: 1 }).at(-1)).toEqual({
      domainImageLoaded: true,
      domainImageLoading: false,
    })
    expect(look(null, 'tb', {})).toEqual([{ showPlaceholder: true }])
  })
})

describe('a picture on the page', () => {
  const { draw } = openPage()

  it('gives way to another sign when the browser cannot show it', async () => {
    const show = (url: string) =>
      draw(createElement(ImageView, { url, isLoading: false, fallback: 'HEIC' }))
    // The sign is shown only after the image's error event, not because of the file's name.
    await show('photo.heic')
    await sendEvent('img', new Event('error'))
    expect(document.body.textContent).toBe('HEIC')
    // It may have been the network.
    await settle(() => window.dispatchEvent(new Event('online')))
    expect(find('img').getAttribute('src')).toBe('photo.heic')
    // Fails once more, so that the new address alone has to bring the image back.
    await sendEvent('img', new Event('error'))
    await show('photo.jpg')
    expect(find('img').getAttribute('src')).toBe('photo.jpg')
  })
})
