/*
 * Runs preparePhone against a fake phone and a fake clock, recording the calls to its plugins in
 * order. The runs with and without iOS differ in the values passed and in the light status bar.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { platform } from '~/core-utilities/device-services'
import { installFakePhone } from '~/platform/phone-bridge/fake-phone'
import { preparePhone } from './prepare-phone'

/**
 * Stands in for the framework's timer service, and runs on the faked clock.
 */
const $timeout = ((callback: () => void, ms: number) => setTimeout(callback, ms)) as never

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it.each([true, false])('fits the phone to the app once it is ready (iOS: %s)', async (isApple) => {
  vi.spyOn(platform, 'isIOS').mockReturnValue(isApple)
  const phone = installFakePhone()
  const calls: unknown[] = []
  const record = (name: string) => (value?: unknown) => void calls.push([name, value])
  phone.Keyboard.hideFormAccessoryBar = record('hide accessory bar')
  phone.Keyboard.disableScroll = record('disable scroll')
  phone.StatusBar.overlaysWebView = record('status bar overlays')
  phone.StatusBar.styleLightContent = record('light style')
  // Throws on purpose: the error has to end up on the console instead of escaping from the timer.
  const hide = vi.spyOn(phone.navigator.splashscreen, 'hide').mockImplementation(() => {
    throw new Error('no splash screen')
  })
  const complain = vi.spyOn(console, 'error').mockImplementation(() => {})

  const prepared = preparePhone($timeout)
  await vi.advanceTimersByTimeAsync(5000)
  // However long it takes, nothing is touched before the device reports ready.
  expect(calls).toEqual([])
  document.dispatchEvent(new Event('deviceready'))
  await prepared
  expect(calls).toEqual([
    ['hide accessory bar', true],
    ['disable scroll', isApple],
    ['status bar overlays', isApple],
    ...(isApple ? [['light style', undefined]] : []),
  ])
  // The two seconds count from readiness, not from the call: at 1999 ms the splash screen still
  // stands, one more hides it.
  await vi.advanceTimersByTimeAsync(1999)
  expect(hide).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(complain).toHaveBeenCalledWith(new Error('no splash screen'))
  phone.remove()
})

it('does nothing in a browser, which has a "Keyboard" of its own', async () => {
  // This class lacks the phone's methods, so calling one of them would reject the promise.
  vi.stubGlobal('Keyboard', class {})
  await expect(preparePhone($timeout)).resolves.toBeUndefined()
  vi.unstubAllGlobals()
})
