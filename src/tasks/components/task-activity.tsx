/*
 * Builds the activity pages of project, template and asset tasks from one view. Each page binds
 * its own config to watchTaskPage, whose values reach the view as props. The view then shows the
 * feed of that task below its navigation bar.
 */
import { FeedList } from '~/activity-feed/components/feed-list'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
  templateTasksCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import { scrollPartsOf } from '~/core-components/page/frame'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { getTaskCollection } from '~/tasks/names'
import { TaskNavigationBar } from './task-navigation-bar'
import { type TaskPage, watchTaskPage } from './task-page'

/**
 * The layout has useScroll off and the feed gets the layout's scroll parts, so the two settings
 * belong together. A taskId that is not a string reaches the feed as null.
 */
const TaskViewActivityView = ({ taskType, taskId, task, breadcrumbPath, onGoBack }: TaskPage) => (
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
      id={typeof taskId === 'string' ? taskId : null}
      collection={getTaskCollection(taskType)}
    />
  </ProjectLayout>
)

/**
 * Runs once for each config when the module loads, so each page is a fixed component and not a new
 * one at each render.
 */
const buildActivityPage = (config: TaskCtrlConfig) =>
  fuse<object, TaskPage>((state$, dispatch) => () => watchTaskPage(config, state$, dispatch))(
    TaskViewActivityView,
  )

// What has happened to one task.

export const ProjectTaskViewActivity = buildActivityPage(projectTasksCtrlConfig)
export const TemplateTaskViewActivity = buildActivityPage(templateTasksCtrlConfig)
export const AssetTaskViewActivity = buildActivityPage(assetTasksCtrlConfig)
