/*
 * Decides for one entry of a mixed list how it is drawn: as a milestone bar, as a template's task
 * or as a task at work. What all rows have in common comes in a single object, from which each
 * kind takes its own texts and handlers. Comparing that object by its content is what keeps a long
 * list from being drawn in full at each change.
 */
import { clsx } from 'clsx'
import { memo } from 'react'
import { getMessagesFromProps } from '~/core-utilities/i18n'
import { getItemClass } from '~/core-utilities/item-class'
import type { ListItem } from '~/state/lists/list-state'
import { shallowEqual } from '~/state/store/connect'
import { TaskItem } from '~/tasks/components/task-item'
import type { TaskItemProps } from '~/tasks/components/task-item/task-item-view'
import { buildLogger } from '~/tasks/logger'
import { isMilestone, isTask, type TaskListEntry } from '~/tasks/task-list-entry'
import { TaskType } from '~/tasks/task-type'
import { MilestoneItem, type MilestoneItemProps } from './milestone-item'
import { type TaskHandler, TemplateTaskItem } from './template-task-item'

const logger = buildLogger('components')

/**
 * Left out is what differs from row to row, and two handlers that SharedProps carries under longer
 * names, to keep them apart from those of tasks.
 */
type MilestoneShared = Omit<
  MilestoneItemProps,
  'model' | 'className' | 'onAddTask' | 'onDownloadAllFiles'
>

type TaskShared = Omit<TaskItemProps, 'model' | 'className' | 'onClick' | 'onContextMenu'>

/** What all rows of a list are given, their texts among it. */
export interface SharedProps extends MilestoneShared, TaskShared {
  userId?: string | null
  itemClassName?: string
  onTaskClick: TaskHandler
  onTaskContextMenu: TaskHandler
  onMilestoneAddTask: MilestoneItemProps['onAddTask']
  onMilestoneDownloadAllFiles: MilestoneItemProps['onDownloadAllFiles']
}

interface TaskListRowProps {
  /**
   * Compared by identity, so a changed entry must be a new object; one changed in place would stay
   * on the screen as it was.
   */
  entry: ListItem<TaskListEntry>
  /**
   * May be a new object each time, as its members are compared one by one. A handler created anew
   * at each drawing would still redraw every row.
   */
  shared: SharedProps
}

function TaskListRowView({ entry, shared }: TaskListRowProps) {
  if (isMilestone(entry))
    return (
      <MilestoneItem
        {...getMessagesFromProps(shared, MilestoneItem.messageProps)}
        model={entry}
        className={clsx('TaskList__milestoneItem', getItemClass(entry))}
        taskType={shared.taskType}
        canAddTask={shared.canAddTask}
        supportsDownload={shared.supportsDownload}
        canDownloadFiles={shared.canDownloadFiles}
        onClickVisibilityButton={shared.onClickVisibilityButton}
        onClickOptionsButton={shared.onClickOptionsButton}
        onAddTask={shared.onMilestoneAddTask}
        onDownloadAllFiles={shared.onMilestoneDownloadAllFiles}
      />
    )
  // An entry of another collection is logged and skipped, so the remaining rows still show.
  if (!isTask(entry)) {
    logger.warn(`Invalid collection for item: ${(entry as TaskListEntry).collection}`)
    return null
  }
  // Common to both kinds of task. It is spread after the texts, so a text can't replace the record
  // or a handler.
  const face = {
    model: entry,
    className: clsx(shared.itemClassName, getItemClass(entry)),
    onClick: shared.onTaskClick,
    onContextMenu: shared.onTaskContextMenu,
  }
  return shared.taskType === TaskType.TEMPLATE ? (
    <TemplateTaskItem {...face} />
  ) : (
    <TaskItem
      {...getMessagesFromProps(shared, TaskItem.messageProps)}
      {...face}
      isCardMode={shared.isCardMode}
    />
  )
}

/** A milestone, or one of its tasks. It is drawn anew only when it has changed itself. */
export const TaskListRow = memo(
  TaskListRowView,
  (last, next) => last.entry === next.entry && shallowEqual({ ...last.shared }, { ...next.shared }),
)
