/*
 * Shows a picture message in the common frame of chat items, beside an avatar of 44 by 44.
 */
import { Picture } from '~/core-components/marks/avatars'
import { ChatItem, type ChatItemProps } from './chat-item'

const AVATAR = { displayWidth: 44, displayHeight: 44, targetWidth: 44, targetHeight: 44 }

export const ChatImageItemView = ({ url, ...item }: ChatItemProps & { url: string }) => (
  <ChatItem {...item} avatarSize={AVATAR}>
    <Picture className="ChatItem__image" url={url} />
  </ChatItem>
)
