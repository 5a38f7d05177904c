/*
 * Builds the list of what a task asks for: where it is loaded from, how it is cached, filtered,
 * sorted and synced, and when it is thrown away. buildReqList makes one list per kind of task and
 * adds an epic that watches the router. The storage for recent records is shared by these lists
 * and by the single items.
 */
import { catchError, filter, map } from 'rxjs'
import { TASK_STATES } from '~/app/navigation/task-states'
import { isRecord } from '~/core-utilities/is-record'
import { createRecentStore } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { stateChangeStart } from '~/platform/router-store'
import { logger } from '~/requirements/logger'
import type { RequirementRecord } from '~/requirements/requirement-record'
import { ofType } from '~/state/action'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { injectEpic } from '~/state/epics/epic'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { FilterData, ListItem, ReduxListSortOptions } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { getTaskCollection } from '~/tasks/names'
import { removeByStatus, type StatusFilter } from '~/tasks/remove-by-status'
import { ALL_STATUSES } from '~/tasks/task-filters'
import { TaskType } from '~/tasks/task-type'
import { applySortOptions } from './requirement-order'
import { REQUIREMENT_LISTS } from './selectors'
import { buildSyncNotifier } from './sync-notifiers'

/**
 * Starts with ALL_STATUSES, the filter that the task lists know too.
 */
export const defaultFilterOptions = { status: ALL_STATUSES } satisfies StatusFilter

export const defaultSortOptions: ReduxListSortOptions = {
  currentMethod: 'ascending',
  property: 'name',
}

/** What tasks asked for when they were last open. */
export const requirementStorage = createRecentStore({
  version: 3,
  storeName: 'redux-storage-reqs',
  description: 'Cache requirement lists',
  cacheSize: 500,
  migrations: [2, 3].map((version) => ({ version, onUpdate: () => null })),
})

/**
 * The words of the filter are looked for in the name and the description.
 */
const matches = applyAutoFilter(['name', 'description'], 1)

/** The template's requirements have no status to filter by. */
export const buildIsVisible =
  (taskType: TaskType) =>
  (
    requirement: ListItem<RequirementRecord>,
    { filter, filterOptions }: Pick<Required<FilterData<StatusFilter>>, 'filter' | 'filterOptions'>,
  ) =>
    isRecord(requirement) &&
    matches(requirement, filter) &&
    !requirement.isDeleting &&
    (taskType === TaskType.TEMPLATE || !removeByStatus(requirement, filterOptions))

type RequirementList = ReduxList<RequirementRecord, StatusFilter>

/**
 * Drops the list of the task that is being left, before the next one shows. It also names the service
 * that the list's sync notifier reads.
 */
const buildOnNavEpic = (taskType: TaskType, { actions, options }: RequirementList) =>
  injectEpic(['PersistentUploaderService'], (action$, store) =>
    action$.pipe(
      ofType(stateChangeStart),
      filter(({ payload: { toState } }) => toState.name === TASK_STATES[taskType].requirements),
      map(({ payload: { toParams } }) => {
        // Read at the moment of navigation, when the state still tells of the task whose list was
        // last loaded.
        const { init, parentId } = options.getState(store.getState())
        // With the list of 't1' in the state, going to 't2' gives 't1', which is then destroyed.
        // Going to 't1' again gives null, so a loaded list is kept. One that isn't initialised is
        // dropped even for the same task. The filter below stops null and a missing parent, so
        // destroyList gets a real id.
        return init && parentId === toParams.taskId ? null : parentId
      }),
      filter((parentId) => typeof parentId === 'string'),
      map((parentId) => actions.destroyList({}, { parentId })),
      catchError(epicErrorHandler(logger, 'onNavEpic')),
    ),
  )

/** What a task asks for. The path begins with what the server calls the tasks of that kind. */
export function buildReqList(taskType: TaskType, parentPath: string): RequirementList {
  const reduxList = new ReduxList<RequirementRecord, StatusFilter>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...REQUIREMENT_LISTS[taskType],
    pageSize: 100,
    hasParentId: true,
    // For a project's task 't1' this is 'project-tasks/t1/requirements'.
    listPath: (taskId) => `${parentPath}/${taskId}/requirements`,
    syncNotifier: buildSyncNotifier(getTaskCollection(taskType), 'requirements', taskType),
    useDelete: true,
    // One list mixes files and forms, so the path to delete from comes from the record's own
    // collection and not from the list.
    deleteItemPath: (id, requirement) => `${requirement.collection}/${id}`,
    useAutoFilter: true,
    useFilterOptions: true,
    useSortOptions: true,
    defaultFilterOptions,
    defaultSortOptions,
    isVisible: buildIsVisible(taskType),
    applySortOptions,
    cacheOptions: { localForage: requirementStorage, getKey: (taskId) => `reqs-${taskId}` },
    logger,
  })
  // Added after the list exists, because the epic needs its actions and its options.
  reduxList.epics.addEpic(buildOnNavEpic(taskType, reduxList))
  return reduxList
}
