/*
 * Checks which permission names a task gets for adding requirements and for deleting it, by task
 * type and by what is locked.
 */
import { expect, it } from 'vitest'
import { getViewActions } from './task-rights'
import { TaskType } from './task-type'

// A lock adds "_locked" to both names, but which lock counts depends on the type: an asset's task
// ignores taskIsLocked and follows assetProjectIsLocked. A private task of the template loses the
// "template_" prefix for deleting and keeps it for requirements.
it.each([
  [TaskType.PROJECT, {}, 'task_requirements_create', 'task_data_delete'],
  [
    TaskType.PROJECT,
    { projectIsLocked: true },
    'task_requirements_create_locked',
    'task_data_delete_locked',
  ],
  [TaskType.TEMPLATE, {}, 'template_task_requirements_create', 'template_task_data_delete'],
  [
    TaskType.TEMPLATE,
    { taskIsPrivate: true, taskIsLocked: true },
    'template_task_requirements_create_locked',
    'task_data_delete_locked',
  ],
  // The template's task is finished, the one of the asset is not.
  [
    TaskType.ASSET,
    { taskIsLocked: true },
    'asset_task_requirements_create',
    'asset_task_data_delete',
  ],
  [
    TaskType.ASSET,
    { assetProjectIsLocked: true },
    'asset_task_requirements_create_locked',
    'asset_task_data_delete_locked',
  ],
] as const)('on a task (%s) with %o requirements are added with "%s"', (type, roles, add, remove) =>
  expect(getViewActions(type)(roles)).toMatchObject({ canAddReq: add, canDelete: remove }),
)
