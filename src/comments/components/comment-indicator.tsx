import type { MouseEvent } from 'react'
import { useEffect, useState } from 'react'
import { getChatServices } from '~/comments/chat-services'
import { type CommentCounts, watchCommentCounts } from '~/comments/comment-counts'
import { actions } from '~/comments/store/channel-modal'
import { useLatest, useTimer } from '~/core-components/helpers'
import { CommentIndicatorView } from '~/core-components/marks/comment-indicator'
import { I18nComponent } from '~/core-utilities/i18n'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { whenStill } from '~/core-utilities/streams/when-still'
import { useStoreContext } from '~/state/components/fuse'
import { ViewMode } from '~/state/view-mode'

/** In ms: so long a new comment draws the eye. */
const PULSE_DURATION = 1000

interface CommentIndicatorProps {
  className?: string
  titleClassName?: string
  /** Of the record that the chat is about. */
  chatId?: string | null
  collection: string
  title?: string
  displayTitle?: boolean
  /** The chat leads to the record. */
  allowNav?: boolean
  /** False while nothing is to be loaded; the chat opens all the same. */
  init?: boolean
  /** In place of opening the chat. */
  onClick?(event: MouseEvent): unknown
  onHasUnread?(chatId: string, hasUnread: boolean): void
  /** The member may not read the chat any more. */
  onAccessError?(chatId: string): void
}

/** Null until the counts are there, and while they belong to another record. */
function useCounts({ chatId, collection, init = true, onAccessError }: CommentIndicatorProps) {
  const userId = getSignedInUserId()
  const [held, setHeld] = useState<{ chatId?: string | null; counts: CommentCounts }>()
  const latest = useLatest(onAccessError)
  useEffect(() => {
    if (!init || !userId || !chatId) return
    const watching = whenStill(watchCommentCounts(userId, chatId, collection)).subscribe({
      next: (counts) => setHeld({ chatId, counts }),
      error: () => latest.current?.(chatId),
    })
    return () => watching.unsubscribe()
  }, [userId, chatId, collection, init, latest])
  return held?.chatId === chatId ? held?.counts : undefined
}

/** True for a moment after each change that leaves something unread. */
function usePulse(unread: number) {
  const [isPulsing, setIsPulsing] = useState(false)
  const timer = useTimer()
  useEffect(() => {
    if (unread <= 0 || timer.isRunning()) return
    setIsPulsing(true)
    timer.start(PULSE_DURATION, () => setIsPulsing(false))
  }, [unread, timer])
  return isPulsing
}

const CommentIndicatorFace = ({
  defaultChatTitle,
  ...props
}: CommentIndicatorProps & { defaultChatTitle?: string }) => {
  const { chatId, collection, allowNav, onClick, onHasUnread } = props
  const { dispatch } = useStoreContext()
  const counts = useCounts(props)
  const unread = counts ? counts.comments - counts.read : 0
  const hasUnread = unread > 0
  const pulseUnread = usePulse(unread)

  const latest = useLatest(onHasUnread)
  const [told, setTold] = useState(false)
  useEffect(() => {
    if (hasUnread === told || !chatId) return
    setTold(hasUnread)
    latest.current?.(chatId, hasUnread)
  }, [hasUnread, told, chatId, latest])

  const open = (event: MouseEvent) => {
    event.stopPropagation()
    if (onClick) onClick(event)
    else if (chatId) {
      dispatch(actions.showModal({ target: { id: chatId, collection }, allowNav }))
      // Whoever renamed the record did not think of its chat.
      getChatServices()
        .ConversationDomain.checkName(chatId)
        .catch(() => {})
    }
  }
  return (
    <CommentIndicatorView
      className={props.className}
      titleClassName={props.titleClassName}
      title={props.title}
      displayTitle={props.displayTitle}
      defaultChatTitle={defaultChatTitle}
      mode={counts ? ViewMode.SUCCESS : ViewMode.LOADING}
      hasComments={Boolean(counts?.comments)}
      hasUnread={hasUnread}
      pulseUnread={pulseUnread && hasUnread}
      onClick={open}
    />
  )
}

/** The chat of a record: whether anybody has written, whether something is unread, and the way there. */
export const CommentIndicator = I18nComponent(CommentIndicatorFace, [
  { prop: 'defaultChatTitle', code: 'icon.chat.title' },
])
