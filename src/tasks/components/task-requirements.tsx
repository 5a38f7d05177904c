import { combineLatest, map } from 'rxjs'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
  templateTasksCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import type { PermissionState } from '~/auth/permissions/permission-state'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { TaskType } from '~/tasks/task-type'
import { QuickStatusButton } from './status/quick-status-button'
import { type TaskActionsProps, TaskViewBanner } from './task-banner'
import './task-dialogs'
import { TaskNavigationBar } from './task-navigation-bar'
import { type TaskPage, watchTaskPage } from './task-page-feed'

/** What the controller of the page knows of the member's rights, and can do. */
interface TaskHost extends TaskActionsProps {
  /** The id of its task. */
  parentId: string
  onClickOptions(): unknown
  permissionsData?: PermissionState
}

const TaskViewRequirementsView = ({
  taskType,
  task,
  breadcrumbPath,
  onGoBack,
  onClickOptions,
  onClickEdit,
  permissionsData,
  canAddReq,
  canDownloadFiles,
  onDownloadAllFiles,
}: TaskHost & TaskPage) => (
  <ProjectLayout
    className="TaskViewRequirements"
    title={
      <I18nMessage
        message={
          taskType === TaskType.TEMPLATE
            ? 'tasks.views.requirements.template.title'
            : 'tasks.views.requirements.title'
        }
      />
    }
    breadcrumbPath={breadcrumbPath}
    showBackButton
    onGoBack={onGoBack}
    headerRightContent={
      <>
        <QuickStatusButton
          className="wide-only"
          model={task}
          status={task?.status}
          validStatuses={task?.validStatuses}
        />
        <OptionsButton onClick={onClickOptions} />
      </>
    }
    navBarContent={<TaskNavigationBar taskType={taskType} target={task} />}
    bannerContent={
      <TaskViewBanner
        taskType={taskType}
        task={task}
        onClickEdit={permissionsData?.permissions.canEdit ? onClickEdit : undefined}
        canAddReq={canAddReq}
        canDownloadFiles={canDownloadFiles}
        onDownloadAllFiles={onDownloadAllFiles}
      />
    }
  />
)

const buildRequirementsPage = (config: TaskCtrlConfig) =>
  fuse<TaskHost, TaskHost & TaskPage>((state$, dispatch) => {
    const page$ = watchTaskPage(config, state$, dispatch)
    return (props$) =>
      combineLatest([props$, page$]).pipe(
        map(([host, page]) => ({
          ...host,
          ...page,
          // A page from the cache is there before its task is the current one again.
          task: page.task?.id === host.parentId ? page.task : null,
        })),
      )
  })(TaskViewRequirementsView)

// What one task asks for, under what the task is.

export const ProjectTaskViewRequirements = buildRequirementsPage(projectTasksCtrlConfig)
export const TemplateTaskViewRequirements = buildRequirementsPage(templateTasksCtrlConfig)
export const AssetTaskViewRequirements = buildRequirementsPage(assetTasksCtrlConfig)
