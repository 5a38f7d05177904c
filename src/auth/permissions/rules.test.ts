/*
 * Checks which role decides when records are private, and that only a role's own entries count as
 * permissions. One table of role data goes through both task rules, since they differ only in how
 * they treat the asset's task.
 */
import { expect, it } from 'vitest'
import type { RoleData } from './role-data'
import { Role } from './roles/role'
import { hasAssetTaskPermission, hasTaskPermission } from './rules'

/**
 * The two roles differ in "edit" alone, the one permission asked for in the table, so a result
 * shows which role was consulted.
 */
const may = new Role({ edit: true })
const mayNot = new Role({ view: true })

// The last two columns are the expected answers of hasTaskPermission and hasAssetTaskPermission.
// They part in the row with only assetTaskIsPrivate set: the first rule ignores that flag and
// falls back to orgRole.
it.each<[string, RoleData, task: boolean, assetTask: boolean]>([
  ['all public', { orgRole: may }, true, true],
  ['a private project', { orgRole: may, projectIsPrivate: true }, false, false],
  ['a member of it', { projectRole: may, projectIsPrivate: true }, true, true],
  ['a private task', { orgRole: may, taskIsPrivate: true, taskRole: mayNot }, false, false],
  ['a member of it', { orgRole: mayNot, taskIsPrivate: true, taskRole: may }, true, true],
  [
    'a private task of an asset',
    { orgRole: may, assetTaskIsPrivate: true, assetTaskRole: mayNot },
    true,
    false,
  ],
  [
    'a private one made from a private one',
    { taskIsPrivate: true, taskRole: may, assetTaskIsPrivate: true, assetTaskRole: mayNot },
    true,
    true,
  ],
])('the closest private record decides: %s', (_name, roleData, task, assetTask) => {
  expect([hasTaskPermission(roleData, 'edit'), hasAssetTaskPermission(roleData, 'edit')]).toEqual([
    task,
    assetTask,
  ])
})

// Every object inherits "constructor", so a plain property lookup would find something there.
it('takes no inherited name for a permission', () => {
  expect([may.hasPermission('constructor'), new Role(null).hasPermission('edit')]).toEqual([
    false,
    false,
  ])
})
