/*
 * Turns a stored message into text in the member's language. Its data is first reduced to plain
 * parameters, with dates formatted and nested texts translated, and these then fill the message
 * and the texts of chosen answers. The input is not changed; a copy is returned.
 */
import { formatAs, getShownDate } from '~/core-utilities/dates'
import { isRecord } from '~/core-utilities/is-record'
import type { Logger } from '~/core-utilities/logging/logger'
import type { MessageParams, TranslateService } from '~/platform/translation'
import type { TodoMessage } from './todo-message'

type Translate = Pick<TranslateService, 'text'>

/**
 * The shapes a parameter may take; each field is optional because one shape uses only some of
 * them.
 */
type Held = Partial<{ date: number; time: boolean; msg: unknown; data: object; value: unknown }>

/** A task's day without a time is the same for all who read of it. */
const describeDate = ({ date = 0, time }: Held) =>
  time === true ? formatAs.moment(date) : formatAs.day(getShownDate(date, time !== false))

/**
 * Plain values pass through. For a record the order decides: a date wins over msg, and msg over
 * value.
 */
function readParameter(name: string, held: unknown, $translate: Translate, logger: Logger) {
  if (!isRecord<Held>(held)) return held
  if (Object.hasOwn(held, 'date')) return describeDate(held)
  if (typeof held.msg === 'string') return $translate.text(held.msg, held.data as MessageParams)
  if (Object.hasOwn(held, 'value')) return held.value
  logger.warn(
    `Unsupported activity feed data property '${name}' with value ${JSON.stringify(held)}`,
  )
  // The message can still be shown, with a question mark in place of the unknown part.
  return '?'
}

export const buildMessageParams = (
  entries: Record<string, unknown>,
  $translate: Translate,
  logger: Logger,
) =>
  Object.fromEntries(
    Object.entries(entries).map(([name, held]) => [
      name,
      readParameter(name, held, $translate, logger),
    ]),
  ) as MessageParams

/** The message in the member's language. An answer that was chosen keeps its own words. */
export function translateMessages(
  message: TodoMessage,
  $translate: Translate,
  logger: Logger,
): TodoMessage {
  const { msg, data, feedable, feedTarget, selectedAction } = message
  // feedable and feedTarget are spread last, so they replace entries of the same name in data.
  const params = buildMessageParams({ ...data, feedable, feedTarget }, $translate, logger)
  const actions = Object.fromEntries(
    Object.entries(message.actions ?? {}).map(([id, action]) => [
      id,
      {
        ...action,
        message: $translate.text(action.msg),
        selectedMessage: action.selectedMsg && $translate.text(action.selectedMsg, params),
      },
    ]),
  )
  const chosen = selectedAction ? actions[selectedAction] : undefined
  // An answer of type 'ok' leaves the message as it was. So does one without a selected text, or
  // with an empty one, because of the || below.
  const answer = chosen && chosen.type !== 'ok' ? chosen.selectedMessage : undefined
  return { ...message, message: answer || $translate.text(msg, params), actions }
}
