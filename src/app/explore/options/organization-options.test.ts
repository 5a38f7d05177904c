/*
 * Opens the menu of an organization through a mocked dispatch and reads the entries from the
 * action that it received. The tests cover which entries are offered, what choosing one
 * dispatches, and the case of no organization.
 */
import { expect, it, vi } from 'vitest'
import { selectedOrganization } from '~/app/model/actions'
import { animatedStateGo } from '~/app/navigation/router-actions'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import type { ReduxAction } from '~/state/action'
import { buildOrganizationNavigationOptions } from './organization-options'

const dispatch = vi.fn((action: ReduxAction) => action)
/**
 * The mock is shared by the tests and cleared first, so that its first call is the menu opened
 * here.
 */
const openMenu = (selectFirst: boolean, permissions = {}) => {
  dispatch.mockClear()
  const { onItemShowOptions } = buildOrganizationNavigationOptions({ dispatch, selectFirst })
  onItemShowOptions(null, { id: 'o1', name: 'Bay Rescue', permissions })
  const [menu] = dispatch.mock.calls[0] as [ReturnType<typeof showContextMenuByPermission>]
  return menu.payload
}

// The view permission is granted because the first entry is left out without it. That entry then
// carries no permission of its own, while the last two keep theirs.
it('offers the ways into an organization, and marks what needs a permission', () => {
  const entries = openMenu(true, { organization_access_view: true }).actions.map(
    ({ action, permission }) => [action.messageId, permission],
  )
  expect(entries).toEqual([
    ['organizations.nav.members.manage.label', undefined],
    ['mainmenu.organizations.calendar.label', undefined],
    ['mainmenu.personnel.home.label', undefined],
    ['mainmenu.forms.label', undefined],
    ['organizations.home.projects.label', undefined],
    ['organizations.home.assets.label', undefined],
    ['organizations.nav.edit.label', 'organization_data_edit'],
    ['personnel.home.context.members.manage.label', 'organization_access_edit'],
  ])
})

it('makes an organization from a list the current one on the way, one from a header not', () => {
  // No permissions are given here, so the first action is the calendar entry. The mock is cleared
  // again once the menu is open, which leaves just what the entry itself dispatches.
  const go = (selectFirst: boolean) => {
    const { actions } = openMenu(selectFirst)
    dispatch.mockClear()
    actions[0]?.action.action({} as never)
    return dispatch.mock.calls.map(([{ type }]) => type)
  }
  // The selection has to come before the navigation, or the page would open on the organization
  // that was current before.
  expect(go(true)).toEqual([selectedOrganization.TYPE, animatedStateGo.TYPE])
  expect(go(false)).toEqual([animatedStateGo.TYPE])
})

// The item is left out, and the handler returns before it builds or dispatches anything.
it('does nothing without an organization', () => {
  dispatch.mockClear()
  buildOrganizationNavigationOptions({ dispatch, selectFirst: true }).onItemShowOptions(null)
  expect(dispatch).not.toHaveBeenCalled()
})
