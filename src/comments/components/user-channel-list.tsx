import { clsx } from 'clsx'
import { type MouseEvent, type TouchEvent, useState } from 'react'
import type { ChatChannel } from '~/comments/chat-records'
import { List } from '~/core-components/lists/list'
import { ListItem, Row } from '~/core-components/lists/rows'
import { SvgIcon } from '~/core-components/marks/icons'
import { formatAs, isMoment } from '~/core-utilities/dates'
import { getItemClass } from '~/core-utilities/item-class'
import type { ListItem as Listed } from '~/state/lists/list-state'
import type { ViewMode } from '~/state/view-mode'
import { CommentIndicator } from './comment-indicator'
import './user-channel-list.css'

type ChannelHandler = (event: MouseEvent | TouchEvent, channel?: ChatChannel) => unknown

interface ChannelHandlers {
  onShowChat: ChannelHandler
  onItemContextMenu: ChannelHandler
  /** The member may not read it any more. */
  onAccessError(channelId: string): void
}

interface UserChannelItemProps extends ChannelHandlers {
  model: Listed<ChatChannel>
}

const UserChannelItem = ({ model, ...handlers }: UserChannelItemProps) => {
  const { id, name, target, metadata, latestComment } = model
  const [hasUnread, setHasUnread] = useState(false)
  const { author, message, date } = latestComment ?? {}
  const time = isMoment(date) ? formatAs.chatMoment(date) : '-'
  return (
    <ListItem
      className={getItemClass(model)}
      bindParam={model}
      onClick={handlers.onShowChat}
      onContextMenu={handlers.onItemContextMenu}
    >
      <Row
        className="UserChannelItem"
        lead={
          <CommentIndicator
            chatId={id}
            collection={target?.collection ?? ''}
            onClick={(event) => handlers.onShowChat(event, model)}
            onHasUnread={(_id, isUnread) => setHasUnread(isUnread)}
            onAccessError={handlers.onAccessError}
          />
        }
        name={
          <>
            <span className="UserChannelItem__tag">{metadata?.tagName}:</span> {name}
          </>
        }
        trail={<time className="wide-only">{time}</time>}
      >
        {metadata?.parentName && (
          <p className="item-line">
            <SvgIcon icon="Parent" /> {metadata.parentName}
          </p>
        )}
        <div className="UserChannelItem__latest">
          <p className={clsx('item-line', hasUnread && 'UserChannelItem__unread')}>
            {[author, message].filter(Boolean).join(': ')}
          </p>
          <time className="phone-only">{time}</time>
        </div>
      </Row>
    </ListItem>
  )
}

interface UserChannelListProps extends ChannelHandlers {
  list: readonly Listed<ChatChannel>[]
  mode: ViewMode
}

/** The chats that a member follows. */
export const UserChannelList = ({ list, mode, ...handlers }: UserChannelListProps) => (
  <List className="UserChannelList" transitionGroupClass="list-framed" mode={mode}>
    {list.map((channel) => (
      <UserChannelItem key={channel.id} model={channel} {...handlers} />
    ))}
  </List>
)
