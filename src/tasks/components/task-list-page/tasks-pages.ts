/*
 * Builds three pages out of one view, each with its own list, list options and supplier settings.
 * The inner container binds TasksView to a list, and fuse wraps the result in the stream of
 * supplyTasks. The settings, the list and the options of a page must belong to the same kind of
 * task.
 */
import { navStates } from '~/app/navigation/state-names'
import {
  assetProjectCtrlConfig,
  projectCtrlConfig,
  projectTemplateCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { fuse } from '~/state/components/fuse'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import {
  assetTaskListOptions,
  projectTaskListOptions,
  templateTaskListOptions,
} from '~/tasks/components/task-list-options'
import { assetTaskList, projectTaskList, templateTaskList } from '~/tasks/store/lists'
import { supplyTasks } from './tasks-supply'
import { type TasksHost, TasksView } from './tasks-view'

export const ProjectViewTasks = fuse(supplyTasks<TasksHost>(projectCtrlConfig))(
  ReduxListStreamedContainer(TasksView, projectTaskList, projectTaskListOptions),
)

export const ProjectViewTemplate = fuse(supplyTasks<TasksHost>(projectTemplateCtrlConfig))(
  ReduxListStreamedContainer(TasksView, templateTaskList, templateTaskListOptions),
)

/**
 * Written after the spread, this navBackState wins over one the config may hold; with none at all,
 * supplyTasks would lead back to the list of projects.
 */
export const AssetProjectViewTasks = fuse(
  supplyTasks<TasksHost>({ ...assetProjectCtrlConfig, navBackState: navStates.assetProjectsList }),
)(ReduxListStreamedContainer(TasksView, assetTaskList, assetTaskListOptions))
