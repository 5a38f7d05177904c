/*
 * Draws one page for three kinds of tasks: the frame with search, buttons and banner, and the list
 * within it. Rights and dialogs come from the host, level and folding from the supplier, rows and
 * paging from the list container, all as one set of props. The kind of task picks the texts, the
 * search box and the banner, while the view itself holds no more than the choice between rows and
 * cards.
 */
import { clsx } from 'clsx'
import { Button } from '~/core-components/buttons/button'
import { OptionsButton } from '~/core-components/buttons/options-button'
import { ViewMode } from '~/core-components/enums'
import { useToggle } from '~/core-components/helpers'
import { I18nMessage } from '~/core-utilities/i18n'
import { ProjectPage } from '~/projects/components/project-page'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { TaskList } from '~/tasks/components/task-list'
import type { SharedProps } from '~/tasks/components/task-list/task-list-row'
import { isMilestone, type TaskListEntry } from '~/tasks/task-list-entry'
import { TaskType } from '~/tasks/task-type'
import { AddButtons, type AddButtonsProps } from './add-buttons'
import { FoldAllButton } from './fold-all-button'
import { ProjectViewBanner } from './project-banner'
import { TASK_FILTERS } from './tasks-filter'
import type { TasksSupply } from './tasks-supply'
import { useAllPages } from './use-all-pages'

/**
 * The row props that the host must bring. Others, such as onTaskClick and onClickVisibilityButton,
 * come from the supplier.
 */
type RowProps =
  | 'canAddTask'
  | 'canDownloadFiles'
  | 'onTaskContextMenu'
  | 'onClickOptionsButton'
  | 'onMilestoneAddTask'
  | 'onMilestoneDownloadAllFiles'

/**
 * Keyed by kind of task like TASK_FILTERS, so a new kind needs an entry in both.
 */
const NO_TASKS = {
  [TaskType.PROJECT]: 'projects.tasks.none.message',
  [TaskType.TEMPLATE]: 'projects.template.none.message',
  [TaskType.ASSET]: 'assets.tasks.none.message',
} as const

/** What the controller of the page knows of the member's rights, and can do. */
export interface TasksHost extends AddButtonsProps, Pick<SharedProps, RowProps> {
  /**
   * One right for several places: the add buttons, the button in the empty list, and the one on
   * each milestone.
   */
  canAddTask: boolean
  canEdit: boolean
  onClickOptions(): unknown
}

/** Milestones always show; nobody shall take their lack of tasks for what the project has. */
const isWithoutMatch = ({
  isFiltered,
  hasMore,
  mode,
  list,
}: Pick<ListProps<ListItem<TaskListEntry>>, 'isFiltered' | 'hasMore' | 'mode' | 'list'>) =>
  isFiltered &&
  !hasMore &&
  mode === ViewMode.SUCCESS &&
  !list.some((entry) => !isMilestone(entry) || entry.isCollapsed)

/** The tasks of a project, of its template, or of an asset within it, under their milestones. */
export const TasksView = (props: TasksHost & TasksSupply & ListProps<ListItem<TaskListEntry>>) => {
  const { taskType, project, canAddTask, canDownloadFiles, isVisibilityAllCollapsed } = props
  const isTemplate = taskType === TaskType.TEMPLATE
  // Picked from a table built once. A container made here would be a new component at each
  // drawing, and React would mount the search box afresh, losing what it holds.
  const Filter = TASK_FILTERS[taskType]
  // Shared by the toggle in the banner and the list. A template has no such banner, so it stays in
  // the mode it starts with. The choice is gone when the page unmounts.
  const [isCardMode, onToggleCardMode] = useToggle()
  // Called on every drawing and before anything is returned, as hooks must be; it asks for the
  // next page as long as there is one.
  useAllPages(props)
  // The same object serves the header and the banner, so both offer the same. An asset's tasks
  // never get the button for milestones, whatever the host allows.
  const adding = {
    canAddTask,
    canAddMilestone: props.canAddMilestone && taskType !== TaskType.ASSET,
    onAddTask: props.onAddTask,
    onAddMilestone: props.onAddMilestone,
  }
  // An empty list has nothing to fold, so the handler is left out. Where rows are merely hidden it
  // stays, since it is also the way to show them again.
  const folding = {
    isVisibilityAllCollapsed,
    onClickVisibilityToggleAllButton:
      props.mode === ViewMode.NO_DATA && !props.hasHiddenRows
        ? undefined
        : props.onClickVisibilityToggleAllButton,
  }
  // The note about nothing found stands below the list, not in its place, because milestones
  // remain on the screen. Two open milestones without tasks under a filter, with all pages loaded,
  // bring it up. A single task in the list holds it back, and so does one folded milestone, whose
  // tasks may match unseen.
  return (
    <ProjectPage
      className={isTemplate ? 'ProjectViewTemplate' : 'ProjectViewTasks'}
      title={isTemplate ? 'projects.views.template.title' : 'projects.views.tasks.title'}
      taskType={taskType}
      project={project}
      breadcrumbPath={props.breadcrumbPath}
      showBackButton={!isTemplate}
      onGoBack={props.onGoBack}
      mode={props.mode}
      onLoadMore={props.onLoadMore}
      filterComponent={<Filter parentId={props.parentId} />}
      headerRightContent={
        <>
          <AddButtons {...adding} className="wide-only" />
          <OptionsButton onClick={props.onClickOptions} />
        </>
      }
      bannerContent={
        isTemplate ? (
          <FoldAllButton {...folding} />
        ) : (
          <ProjectViewBanner
            {...adding}
            {...folding}
            taskType={taskType}
            project={project}
            canEdit={props.canEdit}
            onClickEdit={props.onClickEdit}
            isCardMode={isCardMode}
            onToggleCardMode={onToggleCardMode}
          />
        )
      }
    >
      <TaskList
        list={props.list}
        mode={props.mode}
        onLoadMore={props.onLoadMore}
        noDataHint={NO_TASKS[taskType]}
        noDataStep={
          canAddTask && (
            <Button
              // Where they stand above the list on phones, once is enough.
              className={clsx('button', !isTemplate && 'wide-only')}
              icon="Plus"
              label={<I18nMessage message="project.button.create.task.label" />}
              onClick={() => props.onAddTask?.()}
            />
          )
        }
        userId={props.userId}
        taskType={taskType}
        isCardMode={isCardMode}
        canAddTask={canAddTask}
        supportsDownload={!isTemplate}
        canDownloadFiles={canDownloadFiles}
        onTaskClick={props.onTaskClick}
        onTaskContextMenu={props.onTaskContextMenu}
        onClickVisibilityButton={props.onClickVisibilityButton}
        onClickOptionsButton={props.onClickOptionsButton}
        onMilestoneAddTask={props.onMilestoneAddTask}
        onMilestoneDownloadAllFiles={props.onMilestoneDownloadAllFiles}
      />
      {isWithoutMatch(props) && (
        <p className="TaskList__withoutMatch" role="status">
          <I18nMessage message="default.nothing.found.message" />
        </p>
      )}
    </ProjectPage>
  )
}
