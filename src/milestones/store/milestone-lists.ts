/*
 * Makes the two milestone lists of a project, which differ only in their part of the state and in
 * the last segment of their path. Both load pages of 100 under a project's id, are searched by
 * name and sorted by name.
 */
import { sortByProperty } from '~/core-utilities/lists'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { logger } from '~/milestones/logger'
import type { MilestoneRecord } from '~/milestones/milestone-record'
import { PROJECT_COLLECTION } from '~/projects/names'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { ReduxList } from '~/state/lists/redux-list'
import type { PartSelector } from '~/state/slice-parts'
import {
  getProjectMilestoneList,
  getTemplateMilestoneList,
  type MilestoneListState,
} from './selectors'

const matches = applyAutoFilter(['name'], 1)

/**
 * `parentPath` and `childPath` serve twice, for the path that a list is read from and for the
 * notifier of changes, so the two stay in step.
 */
interface MilestoneListConfig {
  place: PartSelector<MilestoneListState>
  parentPath: string
  childPath: string
}

/** The milestones of a project that a task can be put under. */
export const makeMilestoneList = ({ place, parentPath, childPath }: MilestoneListConfig) =>
  new ReduxList<MilestoneRecord>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    pageSize: 100,
    hasParentId: true,
    // For project `p1` the path ends in `/p1/project-milestones` or `/p1/template-milestones`.
    listPath: (parentId) => `${parentPath}/${parentId}/${childPath}`,
    syncNotifier: buildParentChannelSyncNotifier(parentPath, childPath),
    useAutoFilter: true,
    isVisible: (milestone, { filter }) => matches(milestone, filter),
    // Array `sort` reorders in place and returns the same array, so the array handed in is itself
    // changed.
    applySortOptions: (milestones) => milestones.sort(sortByProperty('name', true, true)),
    cacheOptions: keepCopies(place.prefix),
    logger,
  })

/**
 * Its options also feed `componentOptions` below, which fits the template's list as long as
 * `makeMilestoneList` builds both.
 */
export const projectMilestoneList = makeMilestoneList({
  place: getProjectMilestoneList,
  parentPath: PROJECT_COLLECTION,
  childPath: 'project-milestones',
})

/** Of the project's template, for its own tasks and for those of the assets. */
export const templateMilestoneList = makeMilestoneList({
  place: getTemplateMilestoneList,
  parentPath: PROJECT_COLLECTION,
  childPath: 'template-milestones',
})

/** The same for both lists: they can only be searched. */
export const componentOptions = applyDefaultReduxListComponentOptions(projectMilestoneList.options)
