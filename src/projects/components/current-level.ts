/*
 * Watches which project, or which asset within one, the current pages belong to. The task type
 * picks the selector and the collection, and the breadcrumb path is joined with the record into
 * one stream of levels. Pages can use the id before the record itself is there.
 */
import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import { getAssetProjectReduxItem, getProjectReduxItem } from '~/app/model/selectors'
import { buildBreadcrumbPath$ } from '~/app/navigation/breadcrumb-links'
import type { ViewMode } from '~/core-components/enums'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import type { AssetProjectRecord, ProjectRecord } from '~/projects/project-record'
import type { RootState } from '~/state/root-state'
import { TaskType } from '~/tasks/task-type'

/** The record whose pages are shown: the current project, or the current asset within it. */
export interface Level {
  taskType: TaskType
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  collection: string
  /** Its id, which is known before the record itself. */
  parentId: string | null
  init: boolean
  modelMode: ViewMode
  /**
   * Empty while the record still loads, so pages have to draw without it.
   */
  project?: ProjectRecord | AssetProjectRecord | null
}

export function watchLevel(state$: Observable<RootState>, taskType: TaskType): Observable<Level> {
  const isAsset = taskType === TaskType.ASSET
  // The selected item is compared by reference, so changes elsewhere in the state bring no new
  // level.
  const item$ = state$.pipe(
    map(isAsset ? getAssetProjectReduxItem : getProjectReduxItem),
    distinctUntilChanged(),
  )
  // Nothing comes out until both the path and the item have given a value; after that, a change of
  // either gives a new level.
  return combineLatest([buildBreadcrumbPath$({ state$, taskType }), item$]).pipe(
    map(([breadcrumbPath, { id, init, mode, item }]) => ({
      taskType,
      breadcrumbPath,
      collection: isAsset ? ASSET_PROJECT_COLLECTION : PROJECT_COLLECTION,
      parentId: id,
      init,
      modelMode: mode,
      project: item,
    })),
  )
}
