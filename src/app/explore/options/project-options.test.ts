/*
 * Opens the menu of a project through a mocked dispatch and checks its entries in their order,
 * once for each of two statuses.
 */
import { expect, it, vi } from 'vitest'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import type { ReduxAction } from '~/state/action'
import { buildProjectNavigationOptions } from './project-options'

// The status changes nothing but the permission for managing assets: a complete project asks for
// the locked one.
it.each([
  ['in_progress', 'project_assets_create'],
  ['complete', 'project_assets_create_locked'],
])('offers the ways into a project that is %s', (status, permission) => {
  const dispatch = vi.fn((action: ReduxAction) => action)
  // The record has no name, which the menu allows: its title then gets an empty one.
  buildProjectNavigationOptions({ dispatch, selectFirst: true }).onItemShowOptions(null, {
    id: 'p1',
    status,
  })
  const [menu] = dispatch.mock.calls[0] as [ReturnType<typeof showContextMenuByPermission>]
  expect(
    menu.payload.actions.map(({ action, permission }) => [action.messageId, permission]),
  ).toEqual([
    ['projects.tabs.tasks.list.title', undefined],
    ['projects.tabs.tasks.template.title', undefined],
    ['projects.assets.context.manage.label', permission],
    ['access.manage.project.context.label', undefined],
  ])
})
