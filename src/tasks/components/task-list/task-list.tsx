/*
 * Splits its props in two: those for the frame go to List, which handles mode, paging and the
 * empty state, and the rest go to every row. The translation wraps the whole list, so the texts of
 * bars and tasks arrive among that rest and are picked out again row by row.
 */
import { clsx } from 'clsx'
import type { ViewMode } from '~/core-components/enums'
import { List } from '~/core-components/lists/list'
import type { NoDataProps } from '~/core-components/page/status-overlay'
import { I18nComponent } from '~/core-utilities/i18n'
import type { ListItem } from '~/state/lists/list-state'
import { TaskItem } from '~/tasks/components/task-item'
import type { TaskListEntry } from '~/tasks/task-list-entry'
import { MilestoneItem } from './milestone-item'
import { type SharedProps, TaskListRow } from './task-list-row'
import './task-list.css'

interface TaskListProps extends SharedProps, Pick<NoDataProps, 'noDataHint' | 'noDataStep'> {
  /**
   * While it is undefined no rows are drawn, and List goes by the mode alone.
   */
  list?: readonly ListItem<TaskListEntry>[]
  mode: ViewMode
  onLoadMore?(): void
  useScroll?: boolean
  className?: string
  transitionGroupClass?: string
}

/**
 * What isn't named here reaches the rows. A prop for the frame alone must be taken out, or a
 * change in it would redraw every row.
 */
const BaseTaskListView = ({
  list,
  mode,
  onLoadMore,
  useScroll,
  className,
  transitionGroupClass,
  noDataHint,
  noDataStep,
  ...shared
}: TaskListProps) => (
  <List
    mode={mode}
    onLoadMore={onLoadMore}
    useScroll={useScroll}
    noDataHint={noDataHint}
    noDataStep={noDataStep}
    className={clsx('TaskList', className)}
    transitionGroupClass={clsx(
      'TaskList__rows list-framed',
      shared.isCardMode && 'TaskList__rows_cards',
      transitionGroupClass,
    )}
  >
    {list?.map((entry) => (
      <TaskListRow key={entry.id} entry={entry} shared={shared} />
    ))}
  </List>
)

/** Milestones with their tasks, in the order of the list. Its texts are translated once for all rows. */
export const TaskListView = Object.assign(
  I18nComponent(BaseTaskListView, [...MilestoneItem.messages, ...TaskItem.messages]),
  { displayName: 'TaskList' },
)
