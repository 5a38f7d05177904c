/*
 * Pins down the guards for view modes and button states, how numeric loading states become modes,
 * and which mode a failed load gets.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { isButtonState, ViewMode, ViewModePropType } from './enums'

afterEach(() => void vi.unstubAllGlobals())

it('tells its states from anything else', () => {
  expect(['NO_DATA', 'no_data', ViewMode.getErrorMode].map(ViewModePropType)).toEqual([
    true,
    false,
    false,
  ])
  // 5 is no state, and '0' shows that text is not converted to a number.
  expect([0, 4, 5, '0'].map(isButtonState)).toEqual([true, true, false, false])
})

it('reads the loading states of the legacy layer', () => {
  expect([0, 1, 2, 3, 4, 5, '1'].map(ViewMode.fromLoadingState)).toEqual([
    'loading',
    'success',
    'NO_DATA',
    'no_network',
    'NO_DATA',
    'loading',
    'loading',
  ])
})

it.each([
  [true, 'error'],
  [false, 'no_network'],
  [undefined, 'error'],
])('a load that fails while the device says online=%s shows "%s"', (onLine, mode) => {
  // Only an explicit `false` counts as offline; an undefined `onLine` gives the general error.
  vi.stubGlobal('navigator', { onLine })
  expect(ViewMode.getErrorMode()).toBe(mode)
})
