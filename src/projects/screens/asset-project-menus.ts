/*
 * Builds the context menus of a project's asset list, for the project as a whole and for a single
 * row. The caller passes in the actions and the lock state; an entry joins a label, an action and
 * the permission it needs, and a false action leaves the entry out.
 */
import { type MenuEntry, menuEntry, whenLocked } from '~/core-components/overlays/context-menu'
import { isWebBuild } from '~/core-utilities/build-target'
import type { AssetProjectRecord } from '~/projects/project-record'
import { getFilesPermission, getListPermissions } from '~/tasks/task-permissions'
import { TaskType } from '~/tasks/task-type'

/** What the menus of a project's assets can do. */
export interface AssetProjectActions {
  /**
   * The builders take these functions off the object and pass them on bare, so an implementation
   * must not depend on `this`.
   */
  exportAssets(): unknown
  /** Where the app offers it. */
  timeExport: MenuEntry[]
  manageAssets(): unknown
  importTasks(row: AssetProjectRecord): unknown
  exportTasks(row: AssetProjectRecord): unknown
  downloadFiles(row: AssetProjectRecord): unknown
  remove(row: AssetProjectRecord): unknown
}

/** Of all assets in a project. */
export const buildOptions = (actions: AssetProjectActions, isProjectLocked: boolean) => [
  ...menuEntry('tasks.context.assets.export.label', actions.exportAssets, 'project_assets_export'),
  ...actions.timeExport,
  ...menuEntry(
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
  // For a complete asset importPlan is 'asset_project_tasks_import_locked', while exportPlan is
  // 'asset_project_tasks_view'.
  const { importPlan, exportPlan } = getListPermissions(TaskType.ASSET, isLocked)
  // The wrapper drops whatever the menu passes in, so the action gets the row and nothing else.
  const onRow = (act: (row: AssetProjectRecord) => unknown) => () => act(row)
  return [
    ...menuEntry(
      'tasks.context.tasks.import.label',
      isWebBuild() && onRow(importTasks),
      importPlan,
    ),
    ...menuEntry(
      'tasks.context.tasks.export.label',
      isWebBuild() && onRow(exportTasks),
      exportPlan,
    ),
    ...menuEntry(
      'requirements.files.list.context.download.all.label',
      onRow(downloadFiles),
      getFilesPermission(TaskType.ASSET),
    ),
    ...menuEntry(
      'tasks.context.project.assets.remove.label',
      !isLocked && onRow(remove),
      'project_assets_delete',
      { important: true },
    ),
  ]
}
