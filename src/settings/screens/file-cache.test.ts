/*
 * Draws the real cache page with stubbed services and checks that its search box narrows the list.
 */
import { NEVER } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import type { Services } from '~/platform/services'
import { fileCachePage, screens } from '.'

it('lists the files that the phone keeps, and finds them by their names', () => {
  // The cast lets a stub have just the members that the page touches.
  const service = (members: object) => members as never
  const { draw, scope } = startLegacy([screens], {
    $ngRedux: service({ dispatch: vi.fn() }),
    DeviceServices: service({ isWebView: () => true }),
    PersistentUploaderService: service({
      getFile() {},
      getFileData() {},
      getUploadPromise$: () => NEVER,
    }),
    LocalFileDataService: service({
      // Stands in for the live binding by putting two files on the scope at once.
      bindToScope: (target: object, name: string) =>
        Object.assign(target, {
          [name]: ['Roof', 'Crack'].map((filename, cacheId) => ({ cacheId, filename })),
        }),
    }),
  } satisfies Partial<Services>)
  const page = draw(`<div ng-controller="FileCacheController">${fileCachePage}</div>`)
  const count = () => page.querySelectorAll('pending-upload-item').length
  expect(count()).toBe(2)
  const input = page.querySelector('input') as HTMLInputElement
  // The lower-case word matches `Roof` and not `Crack`, so case is ignored and the count falls
  // from 2 to 1.
  input.value = 'roof'
  input.dispatchEvent(new Event('input'))
  scope.$digest()
  expect(count()).toBe(1)
})
