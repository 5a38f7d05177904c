import { FilterInput, type FilterInputProps } from '~/core-components/searching/search-box'
import { ReduxListFilterStreamedContainer } from '~/state/lists/containers'
import {
  assetTaskListOptions,
  projectTaskListOptions,
  templateTaskListOptions,
} from '~/tasks/components/task-list-options'
import { assetTaskList, projectTaskList, templateTaskList } from '~/tasks/store/lists'
import type { TaskFilter } from '~/tasks/store/task-filter'
import { TaskType } from '~/tasks/task-type'

/** In ms: thousands of tasks are searched for a word, and not for each of its letters. */
const TYPING_PAUSE = 450

const TaskSearch = (props: FilterInputProps<TaskFilter>) => (
  <FilterInput {...props} onChangeDebounce={TYPING_PAUSE} />
)

/** The search box of each list of tasks. */
export const TASK_FILTERS = {
  [TaskType.PROJECT]: ReduxListFilterStreamedContainer(
    TaskSearch,
    projectTaskList,
    projectTaskListOptions,
  ),
  [TaskType.TEMPLATE]: ReduxListFilterStreamedContainer(
    TaskSearch,
    templateTaskList,
    templateTaskListOptions,
  ),
  [TaskType.ASSET]: ReduxListFilterStreamedContainer(
    TaskSearch,
    assetTaskList,
    assetTaskListOptions,
  ),
}
