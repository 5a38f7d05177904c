/*
 * Builds the list state for the tasks of one record, mixed with the milestones that group them.
 * The factory spreads the base options first, then the caller's place in the state, then its own
 * settings, so that later ones win where a key occurs twice. Paths for reading and deleting come
 * from the config, while filtering, grouping and caching are handed over as functions from the
 * neighbouring modules. The folding reducer goes on last, since it is made from the finished list.
 */
import { keepCopies } from '~/core-utilities/storage'
import { MILESTONE_COLLECTION } from '~/milestones/names'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import type { PartSelector } from '~/state/slice-parts'
import { logger } from '~/tasks/logger'
import type { TaskListEntry } from '~/tasks/task-list-entry'
import { TaskType } from '~/tasks/task-type'
import { buildReducers } from './folding-reducer'
import { applySortOptions, buildListToArray } from './grouped-list'
import { getSyncNotifier } from './sync-notifiers'
import { defaultFilterOptions, type TaskFilter, templateFilterOptions } from './task-filter'
import { taskStorage } from './task-storage'
import { isVisible } from './task-visibility'

export type TaskListState = ReduxObservableListState<TaskListEntry, TaskFilter>

interface TaskListConfig {
  taskType: TaskType
  place: PartSelector<TaskListState>
  /** The collection of the record that has the tasks. */
  parentPath: string
  /** The collection of the tasks. */
  resourcePath: string
  /** What the list is called in that record. */
  childPath: string
}

/** The tasks of one record, under the milestones that group them. */
export function makeTaskList({
  taskType,
  place,
  parentPath,
  resourcePath,
  childPath,
}: TaskListConfig) {
  const reduxList = new ReduxList<TaskListEntry, TaskFilter>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    pageSize: 100,
    hasParentId: true,
    listPath: (parentId) => `${parentPath}/${parentId}/${childPath}`,
    syncNotifier: getSyncNotifier(taskType, parentPath, childPath),
    useDelete: true,
    // Two kinds of entry share the list, so the entry's collection picks the path. A milestone is
    // deleted under its own collection; anything else goes under resourcePath, whatever its
    // collection is called.
    deleteItemPath: (id, { collection }) =>
      `${collection === MILESTONE_COLLECTION ? collection : resourcePath}/${id}`,
    useAutoFilter: true,
    useFilterOptions: true,
    defaultFilterOptions:
      taskType === TaskType.TEMPLATE ? templateFilterOptions : defaultFilterOptions,
    isVisible,
    listToArray: buildListToArray(),
    applySortOptions,
    cacheOptions: keepCopies(place.prefix, taskStorage),
    logger,
  })
  // buildReducers needs the list itself, so this can't be an option of the constructor. It has to
  // happen before the list is returned, or callers could pick up the reducer without folding.
  reduxList.reducers.reducer = buildReducers(reduxList)
  return reduxList
}
