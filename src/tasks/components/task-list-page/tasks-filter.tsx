import { ReduxListFilterStreamedContainer } from '~/state/lists/containers'
import {
  assetTaskListOptions,
  projectTaskListOptions,
  templateTaskListOptions,
} from '~/tasks/components/task-list-options'
import { TaskSearch } from '~/tasks/components/task-search'
import { assetTaskList, projectTaskList, templateTaskList } from '~/tasks/store/lists'
import { TaskType } from '~/tasks/task-type'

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
