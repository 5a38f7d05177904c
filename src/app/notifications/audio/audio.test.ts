/*
 * Checks AudioNotificationService on fake timers, with a store and settings that hold only what it
 * reads. `play` and `canPlayType` of the media elements are mocked, so no sound is decoded and
 * `formats` decides what the browser claims to play. The tests share `play`, `state` and
 * `formats`, which the hooks put back between them.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AudioNotificationService } from './audio-notification-service'

const play = vi.fn()
/**
 * With the user signed in, `isOnline` alone decides here whether canLoadAudio lets a sound be
 * used.
 */
const state = {
  auth: { data: { isAuthenticated: true } },
  settings: { serverStatus: { isOnline: true } },
}
const formats = new Set<string>()

const start = () => {
  const audioN10nVolume$ = new BehaviorSubject(50)
  const $settings = { audioN10nVolume$, audioN10nVolume: 50, useAudioN10ns: true }
  const $ngRedux = { getState: () => state }
  const service = new AudioNotificationService({ $settings, $ngRedux } as never)
  return { service, $settings }
}
const elements = () => [...document.querySelectorAll('audio')]

beforeEach(() => {
  vi.useFakeTimers()
  state.settings.serverStatus.isOnline = true
  for (const format of ['audio/ogg', 'audio/mpeg']) formats.add(format)
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(play)
  vi.spyOn(HTMLMediaElement.prototype, 'canPlayType').mockImplementation((format) =>
    formats.has(format) ? 'maybe' : '',
  )
  return () => vi.restoreAllMocks()
})
afterEach(() => {
  // The service appends its audio elements to the body, and `elements` would count those of an
  // earlier test.
  document.body.replaceChildren()
  play.mockReset()
  vi.useRealTimers()
})

it('plays each sound by one element, half a second a time, as loud as is set', async () => {
  const { service, $settings } = start()
  const settled = vi.fn()
  service.playLogin().then(settled)
  await vi.advanceTimersByTimeAsync(499)
  expect(settled).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(settled).toHaveBeenCalledOnce()
  service.playLogin()
  expect(elements()).toMatchObject([{ id: 'AudioNotificationService_login', volume: 0.5 }])
  expect(elements()[0]?.src).toMatch(/login.*ogg/)
  expect(play).toHaveBeenCalledTimes(2)
  // Both values come within the 100 ms of the debounce, so only 20 gets through, as 20 / 100 =
  // 0.2.
  for (const volume of [90, 20]) $settings.audioN10nVolume$.next(volume)
  vi.advanceTimersByTime(100)
  expect(elements()[0]?.volume).toBe(0.2)
})

it('is silent when switched off, and where the files are out of reach', async () => {
  const { service, $settings } = start()
  $settings.useAudioN10ns = false
  expect(await service.playMessage()).toBeNull()
  // Sounds are still switched off, yet the play now rejects instead of giving null: playFor asks
  // for the element before it reads the setting.
  state.settings.serverStatus.isOnline = false
  await expect(service.playMessage()).rejects.toThrow('browser does not support audio')
  expect(play).not.toHaveBeenCalled()
  await expect(service.playFor('beep' as never)).rejects.toThrow("unsupported type: 'beep'")
})

it('loads a file anew after it failed, and gives up where no format is known', async () => {
  const { service } = start()
  service.playPositive()
  const [first] = elements()
  first?.dispatchEvent(new Event('error'))
  expect(elements()).toEqual([])
  formats.delete('audio/ogg')
  service.playPositive()
  expect(elements()[0]?.src).toMatch(/positive.*mp3/)
  formats.clear()
  await expect(service.playNegative()).rejects.toThrow('does not support')
  // A known format no longer helps: the failed build has set the service's map to null, which
  // stops even the positive sound that had an element.
  formats.add('audio/mpeg')
  await expect(service.playPositive()).rejects.toThrow('does not support')
})
