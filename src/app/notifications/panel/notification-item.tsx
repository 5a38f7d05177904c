/*
 * Draws one note as a card whose look follows the state of the note: while it runs there is a
 * progress bar, otherwise its message. The state also picks the class, the action button and the
 * icon for removal. Nothing is stored here; removal is passed to the caller together with the
 * note.
 */
import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { isRunning, type Note, NoteState } from '~/app/notifications/note'
import { Button, IconButton } from '~/core-components/buttons/button'
import { ProgressBar } from '~/core-components/lists/rows'
import { Icon } from '~/core-components/marks/icons'
import './notification-item.css'

/**
 * Typed as a full Record, so a new NoteState does not compile until it has a class here.
 */
const NOTE_CLASS: Record<NoteState, string> = {
  [NoteState.ERROR]: 'error',
  [NoteState.PROGRESS]: 'progress',
  [NoteState.INDEFINITE]: 'indefinite',
  [NoteState.COMPLETE]: 'complete',
  [NoteState.INFO]: 'info',
}

interface NotificationItemProps {
  className?: string
  note: Note
  onRemove?(event: MouseEvent, note: Note): void
}

/** The card of one note: how its work stands, and what can be done about it. */
export const NotificationItem = ({ className = '', note, onRemove }: NotificationItemProps) => {
  const { __noteState: state, name, progress, actions } = note
  // A message that a running note still carries is held back, so bar and message never show
  // together.
  const message = isRunning(state) ? null : note.message
  // Actions are kept by state: one given for COMPLETE only has no button while the note is in
  // ERROR.
  const action = actions?.[state]
  return (
    <article className={clsx('NotificationItem card', NOTE_CLASS[state], className)}>
      <div className="NotificationItem__left">
        <h3 className="NotificationItem__title">{name}</h3>
        {message && (
          <p className="NotificationItem__message">
            {state === NoteState.ERROR && <Icon icon="ion-alert-circled" />}
            {message}
          </p>
        )}
        {isRunning(state) && (
          <ProgressBar isIndefinite={state === NoteState.INDEFINITE} progress={progress} />
        )}
      </div>
      {action && (
        <Button
          className={clsx('NotificationItem__action', action.className)}
          label={action.label}
          onClick={() => action.handler()}
        />
      )}
      <IconButton
        className="NotificationItem__remove"
        iconClass={state === NoteState.COMPLETE ? 'orlin-complete' : 'ion-android-close'}
        title="Remove"
        onClick={(event) => onRemove?.(event, note)}
      />
    </article>
  )
}
