/*
 * Checks the observable wrapper around the browser's geolocation against a stubbed `navigator`.
 * The tests subscribe first and then call the callbacks that the stub was last given, so they
 * decide when a reading or failure arrives.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { geolocation } from './geolocation'

type Give = (position: GeolocationPosition) => void
type Fail = (error: GeolocationPositionError) => void

/**
 * Serves both as watch and as single request; 7 is the watch id that `clearWatch` must get back.
 */
const ask = vi.fn<(give: Give, fail: Fail) => number>(() => 7)
const clearWatch = vi.fn()
const CODES = { PERMISSION_DENIED: 1, POSITION_UNAVAILABLE: 2, TIMEOUT: 3 }

beforeEach(() =>
  vi.stubGlobal('navigator', {
    geolocation: { watchPosition: ask, getCurrentPosition: ask, clearWatch },
  }),
)
afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

/**
 * Keeps values and endings in one list, so a test can check their order too. An error leaves two
 * entries, itself and `'failed'`.
 */
const record = () => {
  const seen: unknown[] = []
  const observer = {
    next: (value: unknown) => seen.push(value),
    error: (error: unknown) => seen.push(error, 'failed'),
    complete: () => seen.push('complete'),
  }
  return { seen, observer }
}
const give = () =>
  ask.mock.lastCall?.[0]({ timestamp: 1, coords: { latitude: 50 } } as GeolocationPosition)
/**
 * The constants go along with the code, because the wrapper compares the code with those on the
 * error itself.
 */
const fail = (code: number) =>
  ask.mock.lastCall?.[1]({ ...CODES, code } as GeolocationPositionError)
const reading = { timestamp: 1, coords: expect.objectContaining({ latitude: 50 }) }

it('watches on after a lost satellite, and ends its watch with a refused permission', () => {
  const { seen, observer } = record()
  geolocation.watchPosition({}).subscribe(observer)
  give()
  fail(CODES.TIMEOUT)
  // A timeout is passed on as a value, so the watch must still be running.
  expect(clearWatch).not.toHaveBeenCalled()
  fail(CODES.PERMISSION_DENIED)
  expect(clearWatch).toHaveBeenCalledWith(7)
  expect(seen).toEqual([
    expect.objectContaining({ code: 'OK', position: reading }),
    expect.objectContaining({ code: 'TO' }),
    expect.objectContaining({ code: 'PD' }),
    'failed',
  ])
})

it('gives the current position once, or says why not', () => {
  const [found, lost] = [record(), record()]
  geolocation.currentPosition({}).subscribe(found.observer)
  give()
  // This subscription replaces the last call, so the failure below reaches `lost` and not `found`.
  geolocation.currentPosition({}).subscribe(lost.observer)
  fail(CODES.TIMEOUT)
  expect(found.seen).toEqual([reading, 'complete'])
  expect(lost.seen).toEqual([expect.objectContaining({ code: 3 }), 'failed'])
})

it('is an error on a device without positions', () => {
  vi.stubGlobal('navigator', {})
  // The error is thrown by the call itself, before there is anything to subscribe to.
  expect(() => geolocation.currentPosition({})).toThrow('geolocation not available')
})
