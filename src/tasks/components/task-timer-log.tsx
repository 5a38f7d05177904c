/*
 * Builds the page with the timer entries of one task, for project tasks and for asset tasks. The
 * route and the task come from the shared page stream, the rows from the list container, and the
 * view only lays them out. The id for the list is taken from the route, so the list need not wait
 * for the task record.
 */
import { map } from 'rxjs'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import { TimerLogList, type TimerLogRow } from '~/timers/components/timer-log-list'
import { assetTaskLog, componentOptions, projectTaskLog } from '~/timers/store/timer-log-lists'
import { TaskNavigationBar } from './task-navigation-bar'
import { type TaskPage, watchTaskPage } from './task-page'

/** Two pages of entries: years of work are read in small ones, which come ahead of the finger. */
const LOAD_DISTANCE = 4000

/**
 * Draws from its props alone. The parentId that the stream adds is not read here; it is meant for
 * the list container around this view.
 */
const TaskViewTimerLogView = ({
  taskType,
  task,
  breadcrumbPath,
  onGoBack,
  list,
  mode,
  onLoadMore,
}: TaskPage & ListProps<TimerLogRow>) => (
  <ProjectLayout
    className="TaskViewTimerLog"
    title={<I18nMessage message="tasks.views.timer.title" />}
    breadcrumbPath={breadcrumbPath}
    showBackButton
    onGoBack={onGoBack}
    navBarContent={<TaskNavigationBar taskType={taskType} target={task} />}
    mode={mode}
    onLoadMore={onLoadMore}
    scrollLoadThreshold={LOAD_DISTANCE}
  >
    <TimerLogList list={list} mode={mode} />
  </ProjectLayout>
)

/**
 * The inner function takes no props, since no host supplies an id as on the requirements page. The
 * route's taskId has an unknown type, so anything but a string becomes null: 't1' stays 't1',
 * while undefined gives null.
 */
const buildTimerLogPage = (config: TaskCtrlConfig, log: typeof projectTaskLog) =>
  fuse<object, TaskPage & { parentId: string | null }>(
    (state$, dispatch) => () =>
      watchTaskPage(config, state$, dispatch).pipe(
        map((page) => ({
          ...page,
          parentId: typeof page.taskId === 'string' ? page.taskId : null,
        })),
      ),
  )(ReduxListStreamedContainer(TaskViewTimerLogView, log, componentOptions))

// Who worked on one task, and when.

export const ProjectTaskViewTimerLog = buildTimerLogPage(projectTasksCtrlConfig, projectTaskLog)
/**
 * The config and the log have to be of the same task type. The compiler does not tell a wrong
 * pair, as both configs and both logs fit the parameters.
 */
export const AssetTaskViewTimerLog = buildTimerLogPage(assetTasksCtrlConfig, assetTaskLog)
