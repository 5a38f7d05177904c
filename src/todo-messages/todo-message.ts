import type { RecordLink } from '~/core-utilities/links'

/** One of the answers to a message. */
export interface TodoMessageAction {
  id: string
  type: 'yes' | 'no' | 'ok'
  /** The key of the button's text. */
  msg: string
  /** The key of what the message says once this was chosen. */
  selectedMsg?: string

  // Made here, in the member's language.
  message?: string
  selectedMessage?: string
}

/** Something that the server wants a member to decide, such as an invitation. */
export interface TodoMessage {
  id: string
  collection?: string
  type: string
  /** The key of its text. */
  msg: string
  /** What that text is filled with. */
  data?: Record<string, unknown> | null
  feedable?: unknown
  feedTarget?: unknown
  /** Where it leads. */
  target?: RecordLink
  date?: number | Date
  actions?: Record<string, TodoMessageAction>
  selectedAction?: string | null

  // Made here.
  message?: string
  /** What the row calls its kind. */
  tagName?: string
  /** False for kinds that this version knows nothing of: they are not shown. */
  isSupported?: boolean
}

export const actionIsSelected = ({ selectedAction }: TodoMessage) => Boolean(selectedAction)
