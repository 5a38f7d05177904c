/*
 * Shows the activity feed of the current project or asset, as two pages made from one view. Each
 * page watches the level of its own task type and hands the id and collection on to the feed. The
 * feed is not started until the id is known. Scrolling is switched off on the page, as the feed
 * gets the scroll parts of the layout itself.
 */
import { FeedList } from '~/activity-feed/components/feed-list'
import { scrollPartsOf } from '~/core-components/page/frame'
import { fuse } from '~/state/components/fuse'
import { TaskType } from '~/tasks/task-type'
import { type Level, watchLevel } from './current-level'
import { ProjectPage } from './project-page'

const ProjectActivityView = ({
  taskType,
  project,
  breadcrumbPath,
  parentId,
  collection,
}: Level) => (
  <ProjectPage
    className="ProjectViewActivity"
    title="projects.views.activity.title"
    taskType={taskType}
    project={project}
    breadcrumbPath={breadcrumbPath}
    useScroll={false}
  >
    <FeedList
      {...scrollPartsOf('ProjectLayout')}
      id={parentId}
      collection={collection}
      init={parentId !== null}
    />
  </ProjectPage>
)

const buildActivityPage = (taskType: TaskType) =>
  fuse<object, Level>((state$) => () => watchLevel(state$, taskType))(ProjectActivityView)

/** What has happened in the current project. */
export const ProjectViewActivity = buildActivityPage(TaskType.PROJECT)

/** What has happened to the current asset within its project. */
export const AssetProjectViewActivity = buildActivityPage(TaskType.ASSET)
