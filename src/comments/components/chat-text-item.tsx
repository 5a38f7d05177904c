/*
 * Shows a chat message with its callouts wrapped in spans and its links made clickable.
 * renderMessage cuts the text into plain pieces and callouts, and ChatTextItemView passes the
 * result through Linkify into a ChatItem.
 */
import Linkify from 'linkify-react'
import type { ReactNode } from 'react'
import type { Callout } from '~/comments/chat-records'
import { getShownCallouts } from './callouts'
import { ChatItem, type ChatItemProps } from './chat-item'

/** The text of a message, with its callouts set apart. */
export function renderMessage(message: string, callouts?: readonly Callout[] | null): ReactNode {
  if (!callouts) return message
  const parts: ReactNode[] = []
  let end = 0
  for (const { idx, token } of getShownCallouts(message, callouts)) {
    // A callout at the very start, or right behind another, has no text before it to push.
    if (idx > end) parts.push(message.slice(end, idx))
    parts.push(
      <span key={idx} className="ChatItem__callout">
        {token}
      </span>,
    )
    end = idx + token.length
  }
  if (end < message.length) parts.push(message.slice(end))
  return parts
}

const AVATAR = { displayWidth: 50, displayHeight: 50 }
const LINKS = {
  target: '_blank',
  rel: 'noopener noreferrer',
  // "photos.zip" is a name and no place.
  validate: (value: string, type: string) =>
    type === 'email' || /^(https?:\/\/|www\.)/i.test(value),
}

interface ChatTextItemProps extends ChatItemProps {
  message: string
  callouts?: readonly Callout[] | null
}

export const ChatTextItemView = ({ message, callouts, ...item }: ChatTextItemProps) => (
  <ChatItem {...item} avatarSize={AVATAR}>
    <div className="ChatItem__text">
      <Linkify options={LINKS}>{renderMessage(message, callouts)}</Linkify>
    </div>
  </ChatItem>
)
