/*
 * Builds two pages that show the list of timer entries in the project frame, one for a project and
 * one for an asset within it. The task type is fixed when a page is built, watchLevel derives the
 * view's props from the state, and fuse joins the two.
 */
import { fuse } from '~/state/components/fuse'
import { TaskType } from '~/tasks/task-type'
import { TimerLogList } from '~/timers/components/timer-log-list'
import { type Level, watchLevel } from './current-level'
import { ProjectPage } from './project-page'

/** Time is logged on tasks: up here there are no entries of their own. */
const ProjectTimerLogView = ({ taskType, project, breadcrumbPath }: Level) => (
  <ProjectPage
    className="ProjectViewTimerLog"
    title="projects.views.timer.title"
    taskType={taskType}
    project={project}
    breadcrumbPath={breadcrumbPath}
  >
    <TimerLogList />
  </ProjectPage>
)

const buildTimerLogPage = (taskType: TaskType) =>
  fuse<object, Level>((state$) => () => watchLevel(state$, taskType))(ProjectTimerLogView)

export const ProjectViewTimerLog = buildTimerLogPage(TaskType.PROJECT)
export const AssetProjectViewTimerLog = buildTimerLogPage(TaskType.ASSET)
