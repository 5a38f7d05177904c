/*
 * Lists a member's chats, with rows for texts begun in other chats placed before the followed
 * ones. supplyBegun compares the outbox with the subscriptions in the store and adds the begun
 * texts, and a mode that fits them, to the props of the list view. Each row then draws its last
 * line through LatestText, which looks in the outbox itself and puts a refusal or a draft before
 * the latest message. Clicks on followed chats go to the handlers in the props, while those on
 * begun texts open the chat modal directly.
 */
import { clsx } from 'clsx'
import { type MouseEvent, type TouchEvent, useState } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import type { ChatChannel } from '~/comments/chat-records'
import { actions } from '~/comments/store/channel-modal'
import { getOwn, type HeldText } from '~/comments/store/outbox'
import { getOutbox, getUserSubscriptions } from '~/comments/store/selectors'
import { List } from '~/core-components/lists/list'
import { ListItem, Row } from '~/core-components/lists/rows'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import { SvgIcon } from '~/core-components/marks/icons'
import { Refusal } from '~/core-components/marks/refusal'
import { formatAs, isMoment } from '~/core-utilities/dates'
import { I18nMessage } from '~/core-utilities/i18n'
import { getItemClass } from '~/core-utilities/item-class'
import { fuse, type PropStream } from '~/state/components/fuse'
import type { ListItem as Listed } from '~/state/lists/list-state'
import { ViewMode } from '~/state/view-mode'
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

/**
 * Picks the first held text whose channel matches the row. When there is none, held is undefined
 * and the view falls back to latest.
 */
const LatestText = fuse<LatestText, LatestText & { held?: HeldText }>((state$) => (props$) => {
  // Store changes that leave the held texts the same object stop here, so they do not redraw each
  // row.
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
  /**
   * Reached from the row as a whole and from the indicator within it, both for the same channel.
   */
  onShowChat: ChannelHandler
  onItemContextMenu: ChannelHandler
  /** The member may not read it any more. */
  onAccessError(channelId: string): void
}

interface UserChannelItemProps extends ChannelHandlers {
  model: Listed<ChatChannel>
}

/**
 * The indicator gets its own onClick, so it calls onShowChat instead of opening the modal itself.
 * It also stops the click from bubbling, without which the handler of the surrounding ListItem
 * would run for the same click.
 */
const UserChannelItem = ({ model, ...handlers }: UserChannelItemProps) => {
  const { id, name, target, metadata, latestComment } = model
  // The indicator loads the counts and reports through onHasUnread when the answer changes. The
  // row starts from false and uses it only to mark the latest text.
  const [hasUnread, setHasUnread] = useState(false)
  // A channel without a latest comment leaves all three undefined, so the time reads "-" and the
  // latest text is empty. Author "Ann" with message "Hi" gives "Ann: Hi", and without an author
  // just "Hi" is left.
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

interface BegunTexts {
  /** One for each chat that the member has begun a text in, but does not follow. */
  begun: readonly HeldText[]
  onShowBegun(event: unknown, text?: HeldText): void
}

/**
 * Both groups of rows are children of one list, so their keys, all channel ids, must not clash.
 * That is why supplyBegun leaves out channels that the subscriptions already contain.
 */
const UserChannelListView = ({
  list,
  mode,
  begun,
  onShowBegun,
  ...handlers
}: UserChannelListProps & BegunTexts) => (
  <List
    className="UserChannelList"
    transitionGroupClass="list-framed"
    mode={mode}
    noDataHint="comments.channels.none.message"
  >
    {[
      ...begun.map((text) => (
        <ListItem key={text.channel} bindParam={text} onClick={onShowBegun}>
          <Row
            className="UserChannelItem"
            lead={<CommentIndicatorView mode={ViewMode.SUCCESS} />}
            name={text.name || <I18nMessage message="user.conversations.header.label" />}
          >
            <LatestText channelId={text.channel} latest="" />
          </Row>
        </ListItem>
      )),
      ...list.map((channel) => <UserChannelItem key={channel.id} model={channel} {...handlers} />),
    ]}
  </List>
)

const supplyBegun: PropStream<UserChannelListProps, UserChannelListProps & BegunTexts> =
  (state$, dispatch) => (props$) =>
    combineLatest([
      props$,
      state$.pipe(map(getUserSubscriptions), distinctUntilChanged()),
      state$.pipe(map(getOutbox), distinctUntilChanged()),
    ]).pipe(
      map(([props, { list, filter }, { held }]) => {
        // With a filter set, a followed chat may be absent from the list merely because it does
        // not match, so no begun texts are added then.
        const unlisted = getOwn(held).filter(({ channel }) => !filter && !list[channel])
        // The list would show its hint for no data even though there are rows to draw. One begun
        // text turns NO_DATA into SUCCESS; other modes, such as LOADING, pass through unchanged.
        const hasOnlyTexts = unlisted.length > 0 && props.mode === ViewMode.NO_DATA
        // The Map leaves one row per channel: texts for c1, c2 and c1 again give two rows, c1
        // first, carrying the later of its two texts.
        return {
          ...props,
          mode: hasOnlyTexts ? ViewMode.SUCCESS : props.mode,
          begun: [...new Map(unlisted.map((text) => [text.channel, text])).values()],
          onShowBegun(_event, text) {
            const { channel: parentId, target } = text ?? {}
            // A text that knows the record it is about opens the chat by that target; otherwise
            // the channel id has to do.
            dispatch(actions.showModal({ ...(target ? { target } : { parentId }), allowNav: true }))
          },
        }
      }),
    )

/** The chats that a member follows, after those where only a text of theirs waits. */
export const UserChannelList = fuse(supplyBegun)(UserChannelListView)
