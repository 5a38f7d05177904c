import { clsx } from 'clsx'
import { type MouseEvent, type TouchEvent, useState } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import type { ChatChannel } from '~/comments/chat-records'
import { getOwn, type HeldText } from '~/comments/store/outbox'
import { getOutbox } from '~/comments/store/selectors'
import { List } from '~/core-components/lists/list'
import { ListItem, Row } from '~/core-components/lists/rows'
import { SvgIcon } from '~/core-components/marks/icons'
import { Refusal } from '~/core-components/marks/refusal'
import { formatAs, isMoment } from '~/core-utilities/dates'
import { I18nMessage } from '~/core-utilities/i18n'
import { getItemClass } from '~/core-utilities/item-class'
import { fuse } from '~/state/components/fuse'
import type { ListItem as Listed } from '~/state/lists/list-state'
import type { ViewMode } from '~/state/view-mode'
import { CommentIndicator } from './comment-indicator'
import './user-channel-list.css'

interface LatestText {
  channelId: string
  /** The last message, with its author. */
  latest: string
  className?: string
}

/** What the member has begun in a chat goes before what was written there. */
const LatestTextView = ({ held, latest, className }: LatestText & { held?: HeldText }) => (
  <p className={clsx('item-line', className)}>
    {held?.refusal ? (
      <Refusal reason={held.refusal} />
    ) : held ? (
      <>
        <I18nMessage message="comments.draft.label" /> {held.message}
      </>
    ) : (
      latest
    )}
  </p>
)

const LatestText = fuse<LatestText, LatestText & { held?: HeldText }>((state$) => (props$) => {
  const held$ = state$.pipe(
    map((state) => getOutbox(state).held),
    distinctUntilChanged(),
  )
  return combineLatest([props$, held$]).pipe(
    map(([props, held]) => ({
      ...props,
      held: getOwn(held).find(({ channel }) => channel === props.channelId),
    })),
  )
})(LatestTextView)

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
          <LatestText
            channelId={id}
            latest={[author, message].filter(Boolean).join(': ')}
            className={clsx(hasUnread && 'UserChannelItem__unread')}
          />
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
  <List
    className="UserChannelList"
    transitionGroupClass="list-framed"
    mode={mode}
    noDataHint="comments.channels.none.message"
  >
    {list.map((channel) => (
      <UserChannelItem key={channel.id} model={channel} {...handlers} />
    ))}
  </List>
)
