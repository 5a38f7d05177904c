/*
 * Runs the epic against a fake side menu that records each state it is put into, so a request that
 * changes nothing leaves no trace.
 */
import { Subject } from 'rxjs'
import { expect, it } from 'vitest'
import type { ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { hideMenu, showMenu, toggleMenu } from '~/state/menu-actions'
import { onToggleMenu } from './on-toggle-menu'

it('opens and closes the menu only as far as it is asked to', async () => {
  const states = [false]
  const isOpen = () => states.at(-1) as boolean
  const $sideMenu = {
    isOpen: async () => isOpen(),
    toggle: async () => states.push(!isOpen()),
  }
  const action$ = new Subject<ReduxAction>()
  onToggleMenu(action$, {} as EpicStore, { $sideMenu } as never).subscribe()
  // From closed, hide does nothing, show opens, the second show does nothing, the toggles close
  // and open, and the last hide closes.
  for (const ask of [hideMenu, showMenu, showMenu, toggleMenu, toggleMenu, hideMenu]) {
    action$.next(ask())
    // Lets the epic's awaits finish, so that the next action finds the menu in its new state.
    await new Promise((resolve) => setTimeout(resolve))
  }
  expect(states).toEqual([false, true, false, true, false])
})
