/*
 * Draws one row of the member's home: status, date, name and place, progress, assignment, files
 * and buttons. The pin comes in as the model, and most of what is shown is read from the copy of
 * the task in it. Texts arrive as flat props, from which the progress, the assignment and the pin
 * button get their share by name. A press on the pin button goes to the store, and the button
 * changes only when a new model comes back.
 */
import { clsx } from 'clsx'
import { type MouseEvent, memo, type TouchEvent } from 'react'
import { take } from 'rxjs'
import { CommentIndicator } from '~/comments/components/comment-indicator'
import { stopPropagation, useToday } from '~/core-components/helpers'
import { ListItem } from '~/core-components/lists/rows'
import { IconText } from '~/core-components/marks/icon-text'
import { getMessagesFromProps } from '~/core-utilities/i18n'
import { getItemClass } from '~/core-utilities/item-class'
import { PinButton } from '~/priorities/components/pin-button'
import type { PinRecord } from '~/priorities/pin-record'
import { getShownPinDate } from '~/priorities/store/pin-dates'
import { pressPin } from '~/priorities/store/press-pin'
import { USER_PRIORITY } from '~/priorities/user-priority'
import { PlaceLine } from '~/projects/components/place-line'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'
import { useStoreContext } from '~/state/components/fuse'
import type { ListItem as Listed } from '~/state/lists/list-state'
import { TaskAssignment } from '~/tasks/components/assignment/task-assignment'
import { useStatusNote } from '~/tasks/components/status/status-note'
import { StatelessStatusSelector, statusOf } from '~/tasks/components/status/status-selector'
import { TaskProgress } from '~/tasks/components/task-item/task-progress'
import { getScheduleStatus } from '~/tasks/schedule-status'
import { PinDate } from './pin-date'
import './user-pin.css'

/**
 * Serves mouse and touch alike. The pin is optional in the type, so a handler has to cope without
 * one.
 */
export type PinHandler = (event: MouseEvent | TouchEvent, pin?: PinRecord) => unknown

/**
 * Joins the row's own messages with those of its children. Being const, the list also yields the
 * exact prop names for the type below, so a message added to a child becomes a valid prop here.
 */
const MESSAGES = [
  { code: 'user.home.badge.task', prop: 'userHomeBadgeTaskLabel' },
  { code: 'default.due.label', prop: 'defaultDueLabel' },
  { code: 'default.na.label', prop: 'defaultNALabel' },
  ...PinButton.messages,
  ...TaskAssignment.messages,
  ...TaskProgress.messages,
] as const

type PinTexts = Partial<Record<(typeof MESSAGES)[number]['prop'], string>>

interface UserPinProps extends PinTexts {
  model: Listed<PinRecord>
  className?: string
  onClick: PinHandler
  onContextMenu: PinHandler
}

/**
 * The row is memoized, so onClick and onContextMenu should keep their identity between renders.
 * The model goes to ListItem as bindParam, which lets one handler serve all rows instead of a
 * closure for each.
 */
const BaseUserPin = ({ model, className, onClick, onContextMenu, ...texts }: UserPinProps) => {
  const { state$, dispatch } = useStoreContext()
  // What was planned for yesterday is late now.
  useToday()
  // A pin may come without a target, and the row then draws with empty fields. The default covers
  // undefined only; metadata may also be null, which is why it is opened with ?? below.
  const { target = {}, metadata } = model
  const { name, status, useTime, metrics } = target
  const { organizationName, parentName } = metadata ?? {}
  // A note, such as that a new status still waits on the device, takes the place of the progress
  // line, so that the row does not show an outdated status beside it.
  const statusNote = useStatusNote(target)

  // Reads the state at the moment of the press, so the row need not subscribe to the store and
  // redraw on its changes. take(1) ends the subscription after one value; without it, each later
  // change of the state would press the pin again.
  const togglePin = (event: MouseEvent) => {
    event.preventDefault()
    state$.pipe(take(1)).subscribe((state) => {
      // pressPin gets only the id and the state, and may decide that there is nothing to do; then
      // nothing is dispatched.
      const action = pressPin(state, model.id)
      if (action) dispatch(action)
    })
  }

  // The pin button compares the priority with PINNED exactly. A task that only the server put
  // here, with AUTO_PINNED, therefore shows an empty pin, and a press asks for PINNED.
  return (
    <ListItem
      className={clsx('UserPin item', getItemClass(model), getScheduleStatus(target), className)}
      bindParam={model}
      onClick={onClick}
      onContextMenu={onContextMenu}
    >
      {/* biome-ignore lint/a11y: keeps presses beside the button from opening the task */}
      <span className="UserPin__status" onClick={stopPropagation}>
        <StatelessStatusSelector {...statusOf(target)} hideValue />
      </span>
      <PinDate
        status={status}
        date={getShownPinDate(model)}
        useTime={useTime}
        defaultDueLabel={texts.defaultDueLabel}
        defaultNALabel={texts.defaultNALabel}
      />
      <span className="UserPin__text" title={`${name}\n\n${parentName}`}>
        <b className="item-name">
          <span className="UserPin__kind">{texts.userHomeBadgeTaskLabel}:</span> {name}
        </b>
        <PlaceLine
          className="UserPin__parent"
          organizationName={organizationName}
          parentName={parentName}
        />
        {statusNote ? (
          <div className="TaskProgress">{statusNote}</div>
        ) : (
          <TaskProgress
            status={status}
            {...getMessagesFromProps(texts, TaskProgress.messageProps)}
          />
        )}
      </span>
      <span className="UserPin__foot">
        <TaskAssignment
          className="UserPin__assignment"
          model={target}
          scheduleModalMode="foreign"
          {...getMessagesFromProps(texts, TaskAssignment.messageProps)}
        />
        <span className="UserPin__files">
          <IconText icon="Folder">{getFileRequirementMetrics(metrics)}</IconText>
        </span>
        {/* biome-ignore lint/a11y: keeps presses beside the buttons from opening the task */}
        <span className="UserPin__buttons" onClick={stopPropagation}>
          {target.collection && (
            <CommentIndicator chatId={target.id} collection={target.collection} allowNav />
          )}
          <PinButton
            isPinned={model.priority === USER_PRIORITY.PINNED}
            onClick={togglePin}
            {...getMessagesFromProps(texts, PinButton.messageProps)}
          />
        </span>
      </span>
    </ListItem>
  )
}

/** A pinned task. The list translates its `messages` once, and hands the texts to all rows. */
export const UserPin = Object.assign(memo(BaseUserPin), {
  displayName: 'UserPin',
  messages: MESSAGES,
  messageProps: MESSAGES.map(({ prop }) => prop),
})
