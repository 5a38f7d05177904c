import { combineLatest, map } from 'rxjs'
import { FeedList } from '~/activity-feed/components/feed-list'
import { stateGoBack } from '~/app/navigation/router-actions'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
  templateTasksCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { scrollPartsOf } from '~/core-components/page/frame'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { ASSET_TASK_COLLECTION, TASK_COLLECTION } from '~/tasks/names'
import { buildTaskPropsByType } from '~/tasks/store/task-props'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskType } from '~/tasks/task-type'
import { TaskNavigationBar } from './task-navigation-bar'

interface TaskActivity {
  taskType: TaskType
  feedId: unknown
  task?: TaskRecord | null
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  onGoBack(): void
}

const TaskViewActivityView = ({
  taskType,
  feedId,
  task,
  breadcrumbPath,
  onGoBack,
}: TaskActivity) => (
  <ProjectLayout
    className="TaskViewActivity"
    title={<I18nMessage message="tasks.views.activity.title" />}
    breadcrumbPath={breadcrumbPath}
    showBackButton
    onGoBack={onGoBack}
    navBarContent={<TaskNavigationBar taskType={taskType} target={task} />}
    useScroll={false}
  >
    <FeedList
      {...scrollPartsOf('ProjectLayout')}
      id={typeof feedId === 'string' ? feedId : null}
      collection={taskType === TaskType.ASSET ? ASSET_TASK_COLLECTION : TASK_COLLECTION}
    />
  </ProjectLayout>
)

const buildActivityPage = ({ taskType, taskListState }: TaskCtrlConfig) =>
  fuse<object, TaskActivity>((state$, dispatch) => () => {
    const { stateParams$, task$, breadcrumbPath$ } = buildTaskPropsByType(taskType, state$)
    const onGoBack = () => void dispatch(stateGoBack({ state: taskListState }))
    return combineLatest([stateParams$, task$, breadcrumbPath$]).pipe(
      map(([{ taskId }, task, breadcrumbPath]) => ({
        taskType,
        feedId: taskId,
        task,
        breadcrumbPath,
        onGoBack,
      })),
    )
  })(TaskViewActivityView)

// What has happened to one task.

export const ProjectTaskViewActivity = buildActivityPage(projectTasksCtrlConfig)
export const TemplateTaskViewActivity = buildActivityPage(templateTasksCtrlConfig)
export const AssetTaskViewActivity = buildActivityPage(assetTasksCtrlConfig)
