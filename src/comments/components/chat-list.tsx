/*
 * Draws an open chat with its head, messages, unsent texts and input, and marks as read what has
 * been on the screen. `supply` joins the props from outside with the read count, the outbox and
 * the visibility of the page; the list container adds the messages, and the view draws them all.
 * What the member does goes back to the store as actions. A chat can be open before its channel is
 * known, so the channel and the message list each have a mode and a retry of their own.
 */
import { useEffect, useRef, useState } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import { navToEntity } from '~/app/model/actions'
import { hasPage } from '~/app/model/services/navigation-targets'
import type { ChatChannel, ChatMessage } from '~/comments/chat-records'
import { reduxList } from '~/comments/store/messages'
import {
  dropText,
  getOwn,
  type HeldText,
  holdText,
  type OutgoingMessage,
  postTextMessage,
} from '~/comments/store/outbox'
import { markCommentsRead } from '~/comments/store/read-marks'
import { getChatMessages, getOutbox } from '~/comments/store/selectors'
import { CallButton } from '~/comments/video/call-button'
import { IconButton } from '~/core-components/buttons/button'
import { useLatest, useTimer } from '~/core-components/helpers'
import { List } from '~/core-components/lists/list'
import { AvatarColors } from '~/core-components/marks/avatars'
import { Spinner } from '~/core-components/marks/spinner'
import { useWaitingText } from '~/core-components/marks/waiting'
import { IonKeyboardAttach } from '~/core-components/page/layout'
import { getFailureMessage, isFinal } from '~/core-utilities/failures'
import { I18nComponent, I18nMessage } from '~/core-utilities/i18n'
import type { RecordLink } from '~/core-utilities/links'
import { abbreviate } from '~/core-utilities/lists'
import { inView$ } from '~/core-utilities/page-life'
import { serverNow } from '~/core-utilities/server-time'
import { fuse, type PropStream } from '~/state/components/fuse'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import { RetryLoadContext } from '~/state/lists/containers/retry-context'
import type { ListItem } from '~/state/lists/list-state'
import { pingServer } from '~/state/server/ping-actions'
import { getWaitingText } from '~/state/unsent/waiting-text'
import { ViewMode } from '~/state/view-mode'
import { ChatImageItemView } from './chat-image-item'
import { ChatMessageInput, type ChatMessageInputProps } from './chat-message-input'
import { ChatTextItemView } from './chat-text-item'
import './chat-list.css'

/** In ms: what is on the screen so long has been read. */
const COMMENT_READ_TIMEOUT = 750

interface ChatListProps {
  /** Of the channel; null until it is known. */
  parentId: string | null
  /**
   * It can still be null when `parentId` is known, so the two are checked apart.
   */
  channel: ChatChannel | null
  /** What the chat is about: texts belong there before the channel is known. */
  target?: RecordLink
  /**
   * How far the channel itself has been loaded; the messages have their own `mode`, which counts
   * once there is a `parentId`.
   */
  channelMode: ViewMode
  /** Why there is no channel. */
  channelError: unknown
  allowNav?: boolean
  onClose(): void
  onShowSubscribers(): void
  onShowSettings(): void
}

/**
 * The outer props and what `supply` adds to them; the messages themselves come from the list
 * container.
 */
interface ChatSupply extends ChatListProps {
  /** Nobody reads behind a hidden page. */
  isInView: boolean
  /**
   * Null counts as nothing read.
   */
  readCount: number | null
  /**
   * While this is true nothing is marked, as the total has no settled count to be compared with.
   */
  isLoadingReadCount: boolean
  /** How many of the member's messages are still on their way. */
  unsentCount: number
  /** A text that waits for the member to go on with it. */
  held?: HeldText
  onHold: ChatMessageInputProps['onHold']
  onDrop(text: HeldText): void
  onNav(): void
  onRetryChannel(): void
  /**
   * Takes the number of all messages up to now, not of the new ones.
   */
  onMarkRead(count: number): void
  onSubmit: ChatMessageInputProps['onSubmit']
}

type ChatFace = ChatSupply & ListProps<ListItem<ChatMessage>>

type ReadFace = Pick<
  ChatFace,
  'isInView' | 'mode' | 'total' | 'readCount' | 'isLoadingReadCount' | 'onMarkRead'
>

/** What has been on the screen for a moment counts as read. */
export function useReadMarks({ isInView, mode, total, onMarkRead, ...props }: ReadFace) {
  const timer = useTimer()
  const isLoaded = mode === ViewMode.SUCCESS && !props.isLoadingReadCount
  // With 3 messages and 2 read this is true; with none at all it is false, even where `readCount`
  // is null.
  const isUnread = isInView && isLoaded && total > (props.readCount ?? 0)
  // The timer's callback runs later than the render that started it, so it has to look up the
  // values of that moment here.
  const latest = useLatest({ isUnread, total, onMarkRead })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new message counts anew
  useEffect(() => {
    // A running timer is left alone, so a quick run of messages cannot put the mark off again and
    // again. A message that comes 500 ms after the start is in the total that is reported at 750
    // ms.
    if (isUnread && !timer.isRunning())
      timer.start(COMMENT_READ_TIMEOUT, () => {
        // Asked again, because the page may have been hidden or the messages read elsewhere in the
        // meantime.
        if (latest.current.isUnread) latest.current.onMarkRead(latest.current.total)
      })
  }, [isUnread, total, timer, latest])
}

const Message = ({ message, userId }: { message: ChatMessage; userId: string | null }) => {
  const { author, date, type } = message
  // A message without an author is left out altogether, while an author without a name is shown
  // with an empty one.
  if (!author) return null
  const item = {
    isAuthor: author.id === userId,
    date,
    sender: author.name ?? '',
    senderInitial: abbreviate(author.name) ?? '',
    avatarColor: AvatarColors.getColor(author.avc),
    avatarFontColor: AvatarColors.getFontColor(author.avc),
    avatarUrl: author.avatarUrl,
  }
  if (type === 'TEXT')
    return (
      <ChatTextItemView {...item} message={message.message ?? ''} callouts={message.callouts} />
    )
  // A type other than the two known ones draws nothing.
  return type === 'IMAGE' ? <ChatImageItemView {...item} url={message.url ?? ''} /> : null
}

/** What others write while the chat is open is read out. */
const News = ({ list, userId }: Pick<ChatFace, 'list' | 'userId'>) => {
  // The function is passed, not called, so React runs it for the first render only and the moment
  // of opening stays fixed. It is the server's time, as the clock of the device may be wrong.
  const [opened] = useState(serverNow)
  // The newest message is the last in the list. An empty list gives the date 0, which is never
  // later than the opening.
  const { author, message = '', date = 0 } = list.at(-1) ?? {}
  const isNews = date > opened && author?.id !== userId
  // The paragraph stays in the page while it is empty, since screen readers announce changes in a
  // status region that is already there.
  return (
    <p className="ears-only" role="status">
      {isNews && `${author?.name}: ${message}`}
    </p>
  )
}

interface HeadProps
  extends Pick<
    ChatSupply,
    'channel' | 'allowNav' | 'onClose' | 'onNav' | 'onShowSubscribers' | 'onShowSettings'
  > {
  /**
   * The four titles come from the codes listed at the end of `ChatListHead`; the view does not
   * pass them.
   */
  closeTitle: string
  membersTitle: string
  settingsTitle: string
  detailsTitle: string
}

/**
 * A channel that is missing or has no name is headed 'Chat'. The arrow to the record needs both
 * the caller's leave and a target that has a page.
 */
const ChatListHead = I18nComponent(
  ({ channel, allowNav, ...props }: HeadProps) => (
    <>
      <header className="ChatList__header">
        <IconButton icon="Close" title={props.closeTitle} onClick={props.onClose} />
        <h2 className="ChatList__title">{channel?.name || 'Chat'}</h2>
        {allowNav && hasPage(channel?.target) && (
          <IconButton icon="ArrowRight" title={props.detailsTitle} onClick={props.onNav} />
        )}
      </header>
      <div className="ChatList__tools">
        <CallButton channel={channel} />
        <IconButton icon="People" title={props.membersTitle} onClick={props.onShowSubscribers} />
        <IconButton
          className="ChatList__settings"
          icon="Settings"
          title={props.settingsTitle}
          onClick={props.onShowSettings}
        />
      </div>
    </>
  ),
  [
    { prop: 'closeTitle', code: 'default.close.label' },
    { prop: 'membersTitle', code: 'comments.subscribers.label' },
    { prop: 'settingsTitle', code: 'comments.settings.label' },
    { prop: 'detailsTitle', code: 'icon.details.title' },
  ],
)

const BaseChatListView = (props: ChatFace & { keyboardHeight: number }) => {
  const { parentId, channel, list, mode, userId, keyboardHeight, unsentCount } = props
  // Wraps the list so that its scrolling pane can be found by class after a text is sent.
  const messages = useRef<HTMLDivElement>(null)
  const waitingText = useWaitingText(() => getWaitingText('messages'))
  /** It has gone, or the member may not see it: no other try changes that. */
  const refusal = isFinal(props.channelError) && getFailureMessage(props.channelError)
  useReadMarks(props)

  // Hands the text on first and then goes to the end of the messages; the browser cuts so large an
  // offset down to the furthest there is.
  const submit: ChatSupply['onSubmit'] = (...text) => {
    props.onSubmit(...text)
    // The pane keeps to its end once it is there.
    messages.current?.querySelector('.MeasuredChatView')?.scrollTo(0, Number.MAX_SAFE_INTEGER)
  }
  // A final refusal takes the retry away and shows its reason. Otherwise the retry loads the
  // messages if there is a `parentId`, and sees to the channel if not. The input is never disabled
  // while there is a channel or a held text. Without both, it is disabled by a refusal where the
  // `parentId` is known, and by the mode EOTHER where it is not.
  return (
    <>
      <ChatListHead
        channel={channel}
        allowNav={props.allowNav}
        onClose={props.onClose}
        onNav={props.onNav}
        onShowSubscribers={props.onShowSubscribers}
        onShowSettings={props.onShowSettings}
      />
      <RetryLoadContext
        value={refusal ? null : parentId ? props.onRetryLoad : props.onRetryChannel}
      >
        <div ref={messages} className="ChatList__pane">
          <List
            className="ChatList__messages"
            transitionGroupClass="ChatList__rows"
            useScroll
            flipped
            mode={parentId ? mode : props.channelMode}
            showNoData={false}
            errorLabel={refusal ? <I18nMessage message={refusal} /> : undefined}
            onLoadMore={props.onLoadMore}
          >
            {list.map((message) => (
              <Message key={message.id} message={message} userId={userId} />
            ))}
          </List>
        </div>
      </RetryLoadContext>
      <News list={list} userId={userId} />
      {unsentCount > 0 && (
        <div className="ChatList__pending">
          <Spinner name="crescent" />
          <I18nMessage message={waitingText} params={{ count: unsentCount }} />
        </div>
      )}
      <ChatMessageInput
        style={keyboardHeight ? { marginBottom: keyboardHeight } : undefined}
        // Its writer can copy or delete a text whose chat has gone.
        disabled={
          !channel &&
          !props.held &&
          (parentId ? Boolean(refusal) : props.channelMode === ViewMode.EOTHER)
        }
        channel={channel}
        held={props.held}
        onHold={props.onHold}
        onDrop={props.onDrop}
        onSubmit={submit}
      />
    </>
  )
}

const ChatListView = IonKeyboardAttach<ChatFace & { keyboardHeight: number }>(BaseChatListView)

/**
 * Nothing is drawn before all four sources have given a value. Other changes in the store cause no
 * new props as long as the two selectors return the same object, because `distinctUntilChanged`
 * compares by identity.
 */
const supply: PropStream<ChatListProps, ChatSupply> = (state$, dispatch) => (props$) =>
  combineLatest([
    props$,
    state$.pipe(map(getChatMessages), distinctUntilChanged()),
    state$.pipe(map(getOutbox), distinctUntilChanged()),
    inView$,
  ]).pipe(
    map(([props, { readCount, isLoadingReadCount }, { messages, held }, isInView]) => {
      const { parentId, channel, target } = props
      // Texts are taken before the server has given the channel, which has the id of its record.
      const address = parentId
        ? { channel: parentId, name: channel?.name }
        : { channel: target?.id ?? '', target }
      // For a chat about the record 't1', texts carry the channel 't1' before and after the
      // channel is known, so they stay counted and found when `parentId` arrives.
      const isOfThisChannel = (message: OutgoingMessage) => message.channel === address.channel
      return {
        ...props,
        isInView,
        readCount,
        isLoadingReadCount,
        unsentCount: getOwn(messages).filter(isOfThisChannel).length,
        held: getOwn(held).find(isOfThisChannel),
        // The address is spread last, so it replaces any that the text brought along. The input
        // gets back the payload of the action, which is the text as it was sent to the store.
        onHold(text) {
          const held = holdText({ ...text, ...address })
          dispatch(held)
          return held.payload
        },
        onDrop: (text) => void dispatch(dropText(text)),
        onNav() {
          // Without a channel, or with one that has no target, the click does nothing.
          const { id, collection } = channel?.target ?? {}
          if (id && collection) dispatch(navToEntity({ id, collection }))
        },
        // This does not ask for the channel itself; it only dispatches a ping of the server.
        onRetryChannel: () => void dispatch(pingServer()),
        onMarkRead: (count) => void dispatch(markCommentsRead(parentId, count)),
        // The `requestId` is made by the caller and passed on as it is.
        onSubmit(message, callouts, requestId) {
          dispatch(postTextMessage({ ...address, message, callouts, requestId }))
        },
      }
    }),
  )

/**
 * The container stands inside `fuse`, so it gets the outer props together with those of `supply`
 * and adds the list props that the view draws from.
 */
const MessageList = ReduxListStreamedContainer(ChatListView, reduxList)

/** The messages of one channel, the newest at the foot, and the way to add one. */
export const ChatList = fuse(supply)(MessageList)
