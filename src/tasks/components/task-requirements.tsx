/*
 * Builds the page that lists the requirements of one task, for each of three task types. A
 * controller outside hands in the member's rights and the handlers for files; the supply stream
 * adds the task, the names around it and the click on a row, and the list container adds the rows
 * and their loading mode. The view spreads all of this over the layout, the banner and the list,
 * and holds no state itself but the switch for the minimal view. A click on a row goes back to the
 * store as an action.
 */
import { type ComponentProps, type ComponentType, useCallback } from 'react'
import { combineLatest, map } from 'rxjs'
import { stateGoForward } from '~/app/navigation/router-actions'
import {
  assetTasksCtrlConfig,
  projectTasksCtrlConfig,
  type TaskCtrlConfig,
  templateTasksCtrlConfig,
} from '~/app/navigation/task-ctrl-config'
import type { PermissionState } from '~/auth/permissions/permission-state'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { useToggle } from '~/core-components/helpers'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { RequirementListView } from '~/requirements/components/requirement-list/requirement-list'
import {
  type FileRequirement,
  type FormRequirement,
  isFormRequirement,
} from '~/requirements/requirement-record'
import { checkCanAddFile } from '~/requirements/status-permissions'
import { getReqList } from '~/requirements/store/lists'
import { updateFileDialogs, updateFormDialogs } from '~/requirements/store/requirement-dialogs'
import { getRouterState } from '~/requirements/store/requirement-props'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { StoreService } from '~/state/store/store-service'
import { getTaskCollection } from '~/tasks/names'
import type { TaskStatus } from '~/tasks/task-status'
import { TaskType } from '~/tasks/task-type'
import { TaskInfoTimer } from '~/timers/components/task-info-timer'
import { getReqListOptions, type RequirementRow } from './requirement-list-options'
import { QuickStatusButton } from './status/quick-status-button'
import { statusOf } from './status/status-selector'
import { type TaskActionsProps, TaskViewBanner } from './task-banner'
import { TaskNavigationBar } from './task-navigation-bar'
import { type TaskPage, watchTaskPage } from './task-page'
import { TaskSearch } from './task-search'

type RequirementRowsProps = ComponentProps<typeof RequirementListView>

/** What the controller of the page knows of the member's rights, and can do. */
interface TaskHost
  extends TaskActionsProps,
    Pick<
      RequirementRowsProps,
      | 'onItemContextMenu'
      | 'onCameraButtonClick'
      | 'onVideoButtonClick'
      | 'onUploadButtonClick'
      | 'onUpIOSButtonClick'
      | 'onFileSelect'
      | 'onFileSelectDenied'
    > {
  /** The id of its task. */
  parentId: string
  onClickOptions(): unknown
  permissionsData?: PermissionState
}

interface RequirementsPage extends TaskPage {
  onClickItem: RequirementRowsProps['onClickItem']
}

type RequirementsFace = TaskHost & RequirementsPage & ListProps<RequirementRow>

/** A way to hand in a file is there where it has a handler, and open while the member may take it. */
function useFileActions({ taskType, permissionsData, ...on }: RequirementsFace) {
  // Runs the check for the status that it is called with. Rights that are not known yet go on as
  // undefined, so checkCanAddFile decides what that means. The callback stays the same function
  // until the task type or the rights change.
  const mayAdd = useCallback(
    (status?: TaskStatus) =>
      checkCanAddFile(permissionsData?.hasPermission, permissionsData?.roleData, status, taskType),
    [taskType, permissionsData],
  )
  // Each of the four buttons can be missing alone, while all five ways, the choice of a file
  // included, open and close by the same check.
  return {
    showCameraButton: Boolean(on.onCameraButtonClick),
    showVideoButton: Boolean(on.onVideoButtonClick),
    showUploadButton: Boolean(on.onUploadButtonClick),
    showIOSUpButton: Boolean(on.onUpIOSButtonClick),
    isCameraButtonEnabled: mayAdd,
    isVideoButtonEnabled: mayAdd,
    isUploadButtonEnabled: mayAdd,
    isUpIOSButtonEnabled: mayAdd,
    isFileSelectEnabled: mayAdd,
  }
}

/**
 * The search is a parameter because it is tied to the list of one task type. It has to be made
 * before the view and not inside it: a component created during a render is a new type to React,
 * and would be mounted afresh each time.
 */
const buildView = (Search: ComponentType<{ parentId: string }>) => (props: RequirementsFace) => {
  const { taskType, task, parentId, permissionsData } = props
  const [isMinimalView, onToggleMinimalView] = useToggle()
  const fileActions = useFileActions(props)
  // The timer gets something to point at from the first render on. While the task is null, the
  // host's id and the collection of the task type take its place, so both parts of the timer still
  // refer to the right task.
  const timed = {
    task: task ?? { id: parentId, collection: getTaskCollection(taskType) },
    parentName: props.parentName,
  }
  return (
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
      breadcrumbPath={props.breadcrumbPath}
      showBackButton
      onGoBack={props.onGoBack}
      filterComponent={<Search parentId={parentId} />}
      headerRightContent={
        <>
          <QuickStatusButton className="wide-only" {...statusOf(task)} />
          <OptionsButton onClick={props.onClickOptions} />
        </>
      }
      navBarContent={<TaskNavigationBar taskType={taskType} target={task} />}
      bannerContent={
        <TaskViewBanner
          taskType={taskType}
          task={task}
          timer={<TaskInfoTimer {...timed} part="clock" />}
          startButton={<TaskInfoTimer {...timed} part="start" />}
          onClickEdit={permissionsData?.permissions.canEdit ? props.onClickEdit : undefined}
          canAddReq={props.canAddReq}
          canDownloadFiles={props.canDownloadFiles}
          onAddFileRequirement={props.onAddFileRequirement}
          onAddFormRequirement={props.onAddFormRequirement}
          onDownloadAllFiles={props.onDownloadAllFiles}
          isMinimalView={isMinimalView}
          onToggleMinimalView={onToggleMinimalView}
        />
      }
      mode={props.mode}
      onLoadMore={props.onLoadMore}
    >
      <RequirementListView
        {...fileActions}
        list={props.list}
        mode={props.mode}
        minimalView={isMinimalView}
        onClickItem={props.onClickItem}
        onItemContextMenu={props.onItemContextMenu}
        onCameraButtonClick={props.onCameraButtonClick}
        onVideoButtonClick={props.onVideoButtonClick}
        onUploadButtonClick={props.onUploadButtonClick}
        onUpIOSButtonClick={props.onUpIOSButtonClick}
        onFileSelect={props.onFileSelect}
        onFileSelectDenied={props.onFileSelectDenied}
      />
    </ProjectLayout>
  )
}

/** A requirement of the template has no page: there is nothing to hand in. */
const buildOnClickItem =
  (taskType: TaskType, dispatch: StoreService['dispatch']): RequirementsPage['onClickItem'] =>
  (event, requirement) => {
    // Needed for both outcomes below, the page and the dialog, so it comes before the choice
    // between them.
    event.stopPropagation()
    if (taskType !== TaskType.TEMPLATE) {
      // The collection of the requirement tells which page it has. Without details for that
      // collection nothing is dispatched, and the click ends here.
      const state = getRouterState(requirement.collection)?.details
      if (state) dispatch(stateGoForward({ state, params: { requirementId: requirement.id } }))
      return
    }
    // Forms and files have dialogs of their own, and each of these again one for the task type.
    const { showModal } = isFormRequirement(requirement)
      ? updateFormDialogs[taskType].actions
      : updateFileDialogs[taskType].actions
    // TypeScript sees a union of two showModal functions and asks for an argument that suits both,
    // hence the cast. At run time the record is of the one kind that was tested above.
    dispatch(showModal({ model: requirement as FileRequirement & FormRequirement }))
  }

/**
 * Called while the module loads and never within a render, so that each page stays one component
 * type for React and keeps its state.
 */
const buildRequirementsPage = (config: TaskCtrlConfig) => {
  const { taskType } = config
  const reduxList = getReqList(taskType)
  const options = getReqListOptions(taskType)
  const supply: PropStream<TaskHost, TaskHost & RequirementsPage> = (state$, dispatch) => {
    const page$ = watchTaskPage(config, state$, dispatch)
    const onClickItem = buildOnClickItem(taskType, dispatch)
    // The order of the spreads matters: the page wins over the host where both have a name, and
    // the last entry wins over the page's task. With a host for 't2' and a page that still holds
    // 't1', the task is null, and the view falls back on the id 't2'.
    return (props$) =>
      combineLatest([props$, page$]).pipe(
        map(([host, page]) => ({
          ...host,
          ...page,
          onClickItem,
          // A page from the cache is there before its task is the current one again.
          task: page.task?.id === host.parentId ? page.task : null,
        })),
      )
  }
  // The search and the list below get the same reduxList and options; with different ones, a
  // filter would act on another list than the one shown.
  const View = buildView(ReduxListFilterStreamedContainer(TaskSearch, reduxList, options))
  // The list container wraps the view, and the fused stream wraps them both, so the container
  // finds the host's parentId among its props.
  const ListView = ReduxListStreamedContainer(View, reduxList, options)
  return fuse(supply)(ListView)
}

// What one task asks for, under what the task is.

export const ProjectTaskViewRequirements = buildRequirementsPage(projectTasksCtrlConfig)
/**
 * Differs from its neighbours by the config alone: its title and the dialog on a click follow from
 * the task type in there.
 */
export const TemplateTaskViewRequirements = buildRequirementsPage(templateTasksCtrlConfig)
export const AssetTaskViewRequirements = buildRequirementsPage(assetTasksCtrlConfig)
