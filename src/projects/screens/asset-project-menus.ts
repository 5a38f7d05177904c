import type { ContextAction, PermissionEntry } from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import type { MessageKey } from '~/i18n/en'
import type { AssetProjectRecord } from '~/projects/project-record'

/** What the menus of a project's assets can do; what is missing is not offered. */
export interface AssetProjectActions {
  exportAssets?(): unknown
  exportTimeData?(): unknown
  manageAssets?(): unknown
  importTasks?(row: AssetProjectRecord): unknown
  exportTasks?(row: AssetProjectRecord): unknown
  downloadFiles?(row: AssetProjectRecord): unknown
  remove(row: AssetProjectRecord): unknown
}

type Entry = Omit<PermissionEntry, 'target'>

const entry = (
  messageId: MessageKey,
  action: (() => unknown) | false | undefined,
  permission?: string,
  more?: Partial<ContextAction>,
): Entry[] =>
  action ? [{ permission, action: { messageId, action, ...more } as ContextAction }] : []

const whenLocked = (isLocked: boolean, permission: string) =>
  isLocked ? `${permission}_locked` : permission

/** Of all assets in a project. */
export const buildOptions = (actions: AssetProjectActions, isProjectLocked: boolean) => [
  ...entry('tasks.context.assets.export.label', actions.exportAssets, 'project_assets_export'),
  ...entry('tasks.details.context.export.timer.label', isWebBuild() && actions.exportTimeData),
  ...entry(
    'projects.home.context.assets.manage.label',
    actions.manageAssets,
    whenLocked(isProjectLocked, 'project_assets_create'),
  ),
]

/** Of one of them. */
export function buildRowOptions(
  { importTasks, exportTasks, downloadFiles, remove }: AssetProjectActions,
  row: AssetProjectRecord,
  isLocked: boolean,
) {
  const onRow = (act?: (row: AssetProjectRecord) => unknown) => act && (() => act(row))
  return [
    ...entry(
      'tasks.context.tasks.import.label',
      isWebBuild() && onRow(importTasks),
      whenLocked(isLocked, 'asset_project_tasks_import'),
    ),
    ...entry(
      'tasks.context.tasks.export.label',
      isWebBuild() && onRow(exportTasks),
      'asset_project_tasks_view',
    ),
    ...entry(
      'requirements.files.list.context.download.all.label',
      onRow(downloadFiles),
      'asset_task_fulfillments_view',
    ),
    ...entry(
      'tasks.context.project.assets.remove.label',
      !isLocked && onRow(remove),
      'project_assets_delete',
      { important: true },
    ),
  ]
}
