import { dequal } from 'dequal'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { FilterModalOptions } from '~/state/lists/containers/filter-modal-options'
import { assetTaskList, projectTaskList, templateTaskList } from '~/tasks/store/lists'
import { defaultFilterOptions, type TaskFilter } from '~/tasks/store/task-filter'
import { TaskFilterDialogController } from './task-filter-dialog-controller'
import { taskFilterTemplate } from './task-filter-template'

const withoutFolding = ({ milestone: _folded, ...filter }: TaskFilter) => filter

export const filterModalOptions = new FilterModalOptions({
  filterTemplate: taskFilterTemplate,
  controller: TaskFilterDialogController,
  filterOptions: defaultFilterOptions,
  // A milestone is folded on the page: the dialog has nothing of it to put back.
  isDefaultFilterOptions: (filterOptions) =>
    dequal(withoutFolding(filterOptions), withoutFolding(defaultFilterOptions)),
})

// How screens show the lists of tasks.

export const projectTaskListOptions = applyDefaultReduxListComponentOptions(
  projectTaskList.options,
  { filterModalOptions },
)
export const assetTaskListOptions = applyDefaultReduxListComponentOptions(assetTaskList.options, {
  filterModalOptions,
})
/** The template's tasks can only be searched. */
export const templateTaskListOptions = applyDefaultReduxListComponentOptions(
  templateTaskList.options,
  { excludeFilterModalOptions: true },
)
