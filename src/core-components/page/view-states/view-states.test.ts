/*
 * Feeds lists through a subject and reads the loading mode that the screen's model ends up with,
 * by its name.
 */
import { Subject } from 'rxjs'
import { expect, it } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { getValue, type LoadingViewModel, updateLoadingMode, updateLoadingModeSize } from '.'

const { scope } = startLegacy([])

it.each([
  [false, ['LOADED', 'NO_DATA', 'LOADED']],
  [true, ['LOADED', 'PLACEHOLDER', 'LOADED']],
])('a screen follows its list; with a placeholder of its own: %s', (usePlaceholder, modes) => {
  const list$ = new Subject<number[]>()
  const vm: LoadingViewModel = {}
  updateLoadingMode(list$, scope, vm, usePlaceholder)
  const seen = [[1], [], [2]].map((list) => {
    list$.next(list)
    // The mode is written inside $applyAsync, so without this digest the old one would be read.
    scope.$apply()
    return getValue(vm.loadingMode as number)
  })
  expect(seen).toEqual(modes)
})

it('a live collection that is missing holds no data', () => {
  const list$ = new Subject<{ $size(): number } | null>()
  const vm: LoadingViewModel = {}
  updateLoadingModeSize(list$, scope, vm)
  // Null has no $size to call; the missing result counts as false, thus as empty.
  list$.next(null)
  scope.$apply()
  expect(getValue(vm.loadingMode as number)).toBe('NO_DATA')
})
