/*
 * Builds the options for the list of requirements on a task's page. The task's type picks the
 * store's list to start from; grouping by type is added for every task, while the filter dialog is
 * left out for a template's task.
 */
import type { RequirementRecord } from '~/requirements/requirement-record'
import { getReqList } from '~/requirements/store/lists'
import { defaultFilterOptions, defaultSortOptions } from '~/requirements/store/requirement-list'
import { groupByType, type SubHeader } from '~/requirements/store/requirement-order'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'
import type { ListItem } from '~/state/lists/list-state'
import type { StatusFilter } from '~/tasks/remove-by-status'
import { TaskType } from '~/tasks/task-type'
import { requirementFilterTemplate } from './task-filter-template'

/**
 * Grouping mixes sub-headers in with the requirements, so code that handles a row must tell the
 * two apart.
 */
export type RequirementRow = ListItem<RequirementRecord> | SubHeader

/**
 * Created once and shared by all calls, so repeated calls hand over the same object.
 */
const filterModalOptions = new FilterModalOptions<StatusFilter>({
  filterTemplate: requirementFilterTemplate,
  filterOptions: defaultFilterOptions,
  sortOptions: defaultSortOptions,
})

/** How a task's page shows what the task asks for. Of a template's task it can only be searched. */
export const getReqListOptions = (taskType: TaskType) =>
  applyDefaultReduxListComponentOptions<RequirementRecord, RequirementRow, StatusFilter>(
    getReqList(taskType).options,
    {
      listTransform: groupByType,
      ...(taskType === TaskType.TEMPLATE
        ? { excludeFilterModalOptions: true }
        : { filterModalOptions }),
    },
  )
