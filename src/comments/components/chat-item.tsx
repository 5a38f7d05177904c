import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { TimeAgo } from '~/core-components/entry/dates'
import { AvatarImage } from '~/core-components/marks/avatars'
import './chat-item.css'

/** What every message tells of itself and of whoever wrote it. */
export interface ChatItemProps {
  className?: string
  /** The member wrote it. */
  isAuthor?: boolean
  /** In epoch milliseconds. */
  date: number
  sender: string
  senderInitial: string
  avatarColor?: string
  avatarFontColor?: string
  avatarUrl?: string
}

interface ChatItemFace extends ChatItemProps {
  avatarSize: {
    displayWidth: number
    displayHeight: number
    targetWidth?: number
    targetHeight?: number
  }
  children: ReactNode
}

/** A message beside the avatar of its author: one's own at the right, those of others at the left. */
export const ChatItem = ({
  className,
  isAuthor,
  date,
  sender,
  senderInitial,
  avatarColor,
  avatarFontColor,
  avatarUrl,
  avatarSize,
  children,
}: ChatItemFace) => (
  <div className={clsx('ChatItem', isAuthor && 'ChatItem_sent', className)}>
    <AvatarImage
      className="ChatItem__avatar"
      {...avatarSize}
      title={sender}
      avatarInitials={senderInitial}
      avatarColor={avatarColor}
      avatarFontColor={avatarFontColor}
      url={avatarUrl}
    />
    <div className="ChatItem__content">
      <div className="ChatItem__time">
        {sender}, <TimeAgo date={date} />
      </div>
      {children}
    </div>
  </div>
)
