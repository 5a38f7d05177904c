/*
 * Renders one message as a list row with icon, tag, text and date, followed by a button for each
 * possible answer. The buttons disappear once an answer is selected, and a message without actions
 * gets none. The date line stays empty unless the value is a valid moment. Clicks on the row and
 * on a button go to separate handlers.
 */
import { clsx } from 'clsx'
import type { MouseEvent, TouchEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { ListItem } from '~/core-components/lists/rows'
import { formatAs, isMoment } from '~/core-utilities/dates'
import { getItemClass } from '~/core-utilities/item-class'
import type { ListItem as Listed } from '~/state/lists/list-state'
import { actionIsSelected, type TodoMessage } from '~/todo-messages/todo-message'
import './todo-message-item.css'

/**
 * The message is optional here because the row passes it on through bindParam, not directly.
 */
export type TodoMessageHandler = (event: MouseEvent | TouchEvent, message?: TodoMessage) => unknown
/**
 * The id is the answer's key in model.actions. The event comes along since the buttons sit inside
 * the row, so a handler can stop the click from going further.
 */
export type TodoActionHandler = (
  event: MouseEvent,
  message: TodoMessage,
  actionId: string,
) => unknown

interface TodoMessageItemProps {
  className?: string
  model: Listed<TodoMessage>
  /** Only where the message leads somewhere. */
  onClick?: TodoMessageHandler
  /**
   * Required even though some messages have no answers, because the row cannot tell its host
   * beforehand which ones do.
   */
  onClickAction: TodoActionHandler
}

/** One thing to decide, with its answers until one is chosen. */
export const TodoMessageItem = ({
  className,
  model,
  onClick,
  onClickAction,
}: TodoMessageItemProps) => (
  <ListItem
    className={clsx('TodoMessageItem item', getItemClass(model), className)}
    bindParam={model}
    onClick={onClick}
  >
    <i className={clsx('TodoMessageItem__icon icon', model.type)} aria-hidden />
    <span className="TodoMessageItem__tag chip">{model.tagName}</span>
    <span className="TodoMessageItem__text">
      <span className="TodoMessageItem__message selectable">{model.message}</span>
      <span className="item-line">{isMoment(model.date) && formatAs.moment(model.date)}</span>
    </span>
    {!actionIsSelected(model) && (
      <span className="TodoMessageItem__actions">
        {Object.entries(model.actions ?? {}).map(([id, { type, message }]) => (
          <Button
            key={id}
            className={clsx(
              `TodoMessageItem__action TodoMessageItem__action_${type}`,
              type === 'no' && 'button-outline',
            )}
            useClickBlock
            label={message}
            onClick={(event) => onClickAction(event, model, id)}
          />
        ))}
      </span>
    )}
  </ListItem>
)
