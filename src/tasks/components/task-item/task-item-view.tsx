/*
 * Draws a task in a list both as a card and as a row, and lets the list's mode choose which of
 * them is visible. The task, its translated texts and its handlers come in as props, with the
 * state of the pin added by the caller. The status note is fetched once and handed to both
 * layouts, where it takes the place of the description. Clicks and context menus are handled by
 * the surrounding list item, which is given the task as its parameter.
 */
import { clsx } from 'clsx'
import { Activity, type MouseEvent, type ReactNode, type TouchEvent } from 'react'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { getItemTitle, useToday } from '~/core-components/helpers'
import { Card } from '~/core-components/lists/card'
import { ListItem, Row } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { SvgIcon } from '~/core-components/marks/icons'
import { getMessagesFromProps } from '~/core-utilities/i18n'
import { PinButton } from '~/priorities/components/pin-button'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'
import { TaskAssignment } from '~/tasks/components/assignment/task-assignment'
import type { AssignmentTexts } from '~/tasks/components/assignment/task-assignment-view'
import { useStatusNote } from '~/tasks/components/status/status-note'
import { StatelessStatusSelector, statusOf } from '~/tasks/components/status/status-selector'
import { getScheduleStatus } from '~/tasks/schedule-status'
import type { TaskRecord } from '~/tasks/task-record'
import { type ProgressTexts, TaskProgress } from './task-progress'
import './task-item.css'

export type TaskHandler = (event: MouseEvent | TouchEvent, task?: TaskRecord) => unknown

/**
 * Derived from the pin button's own list of messages, so a text added there is accepted here as
 * well.
 */
type PinTexts = Partial<Record<(typeof PinButton.messageProps)[number], string>>

export interface TaskItemProps extends AssignmentTexts, ProgressTexts, PinTexts {
  model: TaskRecord
  className?: string
  isCardMode?: boolean
  onClick: TaskHandler
  onContextMenu: TaskHandler
}

/**
 * The pin itself is read from the task; these two tell only of a change under way and how to start
 * one.
 */
interface TaskItemFace extends TaskItemProps {
  isPinning?: boolean
  onTogglePin(event: MouseEvent): unknown
}

/**
 * The value is hidden here; the card spells the status out through its progress line instead.
 */
const Status = ({ model }: { model: TaskRecord }) => (
  <StatelessStatusSelector {...statusOf(model)} hideValue />
)

const Chat = ({ model }: { model: TaskRecord }) => (
  <CommentIndicator chatId={model.id} collection={model.collection} allowNav />
)

/**
 * A plain function that is called, not rendered as a component, so a hook used in it would belong
 * to the item view. The collected texts still hold the class name and handlers, which is why each
 * child gets its props by its own list of message names. A status note replaces both the
 * description and the progress line.
 */
const taskItemViewCard = (
  { model, isPinning, onTogglePin, ...texts }: TaskItemFace,
  statusNote: ReactNode,
) => (
  <Card
    className={clsx('TaskCard', getScheduleStatus(model))}
    title={getItemTitle(model)}
    lead={<Status model={model} />}
    name={model.name}
    action={<SvgIcon icon="Next" />}
    text={statusNote ?? model.description}
  >
    {!statusNote && (
      <TaskProgress
        status={model.status}
        {...getMessagesFromProps(texts, TaskProgress.messageProps)}
      />
    )}
    <TaskAssignment
      className="TaskCard__assignment"
      model={model}
      {...getMessagesFromProps(texts, TaskAssignment.messageProps)}
    />
    <div className="TaskCard__buttons card-bar">
      <IconText icon="Folder">{getFileRequirementMetrics(model.metrics)}</IconText>
      <Chat model={model} />
      <PinButton
        className="TaskCard__buttons_pin"
        isPinned={model.isPinned}
        isPinning={isPinning}
        onClick={onTogglePin}
        {...getMessagesFromProps(texts, PinButton.messageProps)}
      />
    </div>
  </Card>
)

/**
 * Takes the same arguments as the card but uses only the task and the note: assignment, progress,
 * requirement count and pin have no place in a row.
 */
const taskItemViewItem = ({ model }: TaskItemFace, statusNote: ReactNode) => (
  <Row
    className={clsx('TaskItem', getScheduleStatus(model))}
    title={getItemTitle(model)}
    lead={<Status model={model} />}
    name={model.name}
    line={statusNote ?? model.description}
    // The sign of what is late or soon due stands there too.
    trail={<Chat model={model} />}
  />
)

/** A task as a card or as a row; the list says which of them shows. */
export const TaskItemView = (props: TaskItemFace) => {
  const { className, isCardMode, model, onClick, onContextMenu } = props
  // What was planned for yesterday is late now.
  useToday()
  const statusNote = useStatusNote(model)
  // Both layouts stay in the tree, so switching the mode keeps their state. React runs no effects
  // in the hidden one and renders it at lower priority. Without a mode the row shows.
  return (
    <ListItem
      className={clsx(className, isCardMode ? 'TaskCard_cardMode' : 'TaskCard_itemMode')}
      bindParam={model}
      onClick={onClick}
      onContextMenu={onContextMenu}
    >
      {/* Nobody waits for the layout that does not show. */}
      <Activity mode={isCardMode ? 'visible' : 'hidden'}>
        {taskItemViewCard(props, statusNote)}
      </Activity>
      <Activity mode={isCardMode ? 'hidden' : 'visible'}>
        {taskItemViewItem(props, statusNote)}
      </Activity>
    </ListItem>
  )
}
