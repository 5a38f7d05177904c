/*
 * Shows the video button of a chat and decides what a click on it does. The channel from the
 * props, the chat modal state and the progress of a starting call are combined into one set of
 * props for the view. A running call is navigated to, while otherwise the dialog opens. While a
 * call is being created or started, a spinner takes the place of the button.
 */
import { clsx } from 'clsx'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import type { ChatChannel } from '~/comments/chat-records'
import type { ChatModalState } from '~/comments/store/chat-modal-state'
import { getChatModal, videoChatSessionRequestStates } from '~/comments/store/selectors'
import { videoSessionsActions } from '~/comments/store/video-sessions'
import { videoChatStartModal } from '~/comments/store/video-start-modal'
import { IconButton } from '~/core-components/buttons/button'
import { Spinner } from '~/core-components/marks/spinner'
import { I18nMessage } from '~/core-utilities/i18n'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { fuse } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import type { RootState } from '~/state/root-state'
import { ViewMode } from '~/state/view-mode'

interface CallButtonFace {
  title: string
  isAllowed: boolean
  /** The call runs, or the member takes part in it. */
  isActive: boolean
  /**
   * Outranks the other fields: while it is true the view has no button, so title and onClick go
   * unused.
   */
  isStarting: boolean
  onClick(): void
}

const CallButtonView = ({ title, isAllowed, isActive, isStarting, onClick }: CallButtonFace) =>
  isStarting ? (
    <span className="ChatList__starting" role="status">
      <Spinner name="crescent" />
      <I18nMessage message="video.chat.call.starting.label" />
    </span>
  ) : (
    <IconButton
      className={clsx(isActive && 'ChatList__call_active')}
      icon="Video"
      title={title}
      disabled={!isAllowed}
      onClick={onClick}
    />
  )

/**
 * Modes that are left out have no title of their own, and getVideoTitle goes on to its next
 * checks.
 */
const MODE_TITLES: Partial<Record<ViewMode, string>> = {
  [ViewMode.LOADING]: 'Loading...',
  [ViewMode.ENONET]: 'Failed to contact server.',
  [ViewMode.EOTHER]: 'An unexpected error occurred.',
}

export function getVideoTitle(
  { permissionsMode, allowVideoChat }: Pick<ChatModalState, 'permissionsMode' | 'allowVideoChat'>,
  isRunning: boolean,
) {
  // The mode comes first: while permissions load, allowVideoChat may not be known yet, and
  // "Loading..." must not give way to the notice that video is not enabled.
  const title = MODE_TITLES[permissionsMode]
  if (title) return title
  if (!allowVideoChat) return 'Video chat is not enabled. Contact support for more information'
  return isRunning ? 'Join current video call.' : 'Start a video call.'
}

const { createSession, startSession } = videoChatSessionRequestStates

/**
 * The state holds one request for each command, not one for each channel, so a call that starts in
 * one chat shows the spinner in whichever chat is displayed.
 */
const isStartingCall = (state: RootState) =>
  [createSession, startSession].some(
    (getRequest) => getRequest(state).status === RequestStatus.IS_FETCHING,
  )

/** Leads into the call of a chat, or to the dialog that starts one. */
export const CallButton = fuse<{ channel: ChatChannel | null }, CallButtonFace>(
  (state$, dispatch) => (props$) =>
    combineLatest([
      props$,
      state$.pipe(map(getChatModal), distinctUntilChanged()),
      state$.pipe(map(isStartingCall), distinctUntilChanged()),
    ]).pipe(
      map(([{ channel }, chat, isStarting]) => {
        // No channel counts as no running call; a click then does nothing.
        const isRunning = Boolean(channel?.sessionStarted)
        return {
          title: getVideoTitle(chat, isRunning),
          isAllowed: chat.allowVideoChat === true,
          isStarting,
          isActive: isRunning || Boolean(channel?.sessionParticipants?.[getSignedInUserId() ?? '']),
          onClick() {
            if (!channel) return
            const { id: channelId, session: sessionId } = channel
            // Navigation needs both ids. A call marked as started but without a session id leads
            // to the dialog, like a chat without a call.
            dispatch(
              isRunning && sessionId
                ? videoSessionsActions.navToVideo({ channelId, sessionId })
                : videoChatStartModal.actions.showModal({ channel }),
            )
          },
        }
      }),
    ),
)(CallButtonView)
