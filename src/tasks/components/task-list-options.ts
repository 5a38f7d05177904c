/*
 * Combines the options of the three task lists with the way screens present them. Project and
 * asset lists share one filter dialog, put together from the task filter's template, controller
 * and defaults, while the template's list goes without.
 */
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'
import { assetTaskList, projectTaskList, templateTaskList } from '~/tasks/store/lists'
import { defaultFilterOptions } from '~/tasks/store/task-filter'
import { TaskFilterDialogController } from './task-filter-dialog-controller'
import { taskFilterTemplate } from './task-filter-template'

/**
 * One instance serves both lists, so a change to it reaches projects and assets alike.
 */
export const filterModalOptions = new FilterModalOptions({
  filterTemplate: taskFilterTemplate,
  controller: TaskFilterDialogController,
  filterOptions: defaultFilterOptions,
})

// How screens show the lists of tasks.

export const projectTaskListOptions = applyDefaultReduxListComponentOptions(
  projectTaskList.options,
  { filterModalOptions },
)
/**
 * The filter's defaults come from the shared dialog options, not from the list.
 */
export const assetTaskListOptions = applyDefaultReduxListComponentOptions(assetTaskList.options, {
  filterModalOptions,
})
/** The template's tasks can only be searched. */
export const templateTaskListOptions = applyDefaultReduxListComponentOptions(
  templateTaskList.options,
  { excludeFilterModalOptions: true },
)
