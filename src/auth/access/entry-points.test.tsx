/*
 * Checks both buttons that open the access dialog, the React one and the Angular element. Each has
 * to dispatch the same action with its record, which is as far as these tests go: the dialog
 * itself isn't opened. They differ without a record, where the component stays idle and the
 * element refuses to be drawn.
 */
import angular from 'angular'
import { BehaviorSubject } from 'rxjs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { click, openPage } from '~/core-components/test-components'
import { startLegacy } from '~/core-components/test-legacy'
import { StoreProvider } from '~/state/components/fuse'
import { showManageAccess } from './actions'
import { manageAccess } from './manage-access-directive'
import { ManageAccessContainer } from './manage-access-view'

const dispatch = vi.fn()
const state$ = new BehaviorSubject({})
/**
 * One object serves as the store of both layers: it is the state stream itself, with `dispatch`
 * and `state$` added.
 */
const store = Object.assign(state$, { state$, dispatch }) as never
const target = { id: 'p1', collection: 'projects' }

// The spy is shared, and calls left from an earlier test would break the checks for exactly one
// call.
beforeEach(() => dispatch.mockClear())

describe('the button of the component layer', () => {
  const { draw } = openPage()

  it('opens the dialog for its record, and does nothing without one', async () => {
    const button = (record: object | null) => (
      <StoreProvider store={store}>
        <ManageAccessContainer target={record} />
      </StoreProvider>
    )
    await draw(button(null))
    await click('button')
    expect(dispatch).not.toHaveBeenCalled()
    // Draws the same button again, now with a record, so it also shows that the button follows its
    // property.
    await draw(button(target))
    await click('button[title="Manage Access"]')
    expect(dispatch).toHaveBeenCalledExactlyOnceWith(showManageAccess({ target }))
  })
})

describe('<manage-access>', () => {
  const module = angular.module('test.access', []).directive('manageAccess', manageAccess).name
  const { draw } = startLegacy([module], { $ngRedux: store })

  it('opens it for what its expression gives, which it cannot do without', () => {
    const element = draw('<manage-access target-domain="vm.project"></manage-access>', {
      vm: { project: target },
    })
    element.querySelector('button')?.click()
    expect(dispatch).toHaveBeenCalledExactlyOnceWith(showManageAccess({ target }))
    // Thrown while the element is compiled, so the mistake shows on drawing and not at the first
    // click.
    expect(() => draw('<manage-access></manage-access>')).toThrow('Requires an expression')
  })
})
