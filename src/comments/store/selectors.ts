/*
 * Finds the parts of the chat state for the rest of the chat code. One selector fetches the chat
 * slice, and the part selectors narrow it down by name. They are more than functions: the video
 * session code takes its action prefix from one of them, and the start modal spreads another into
 * its options.
 */
import type { ChatChannel, ChatMessage } from '~/comments/chat-records'
import type { PeopleRecord } from '~/personnel/people-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ModalStateOf } from '~/state/modals/react-redux-modal'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { ChatModalState } from './chat-modal-state'
import type { OutboxState } from './outbox'
import type { SessionRequestName, VideoSessionState } from './video-session-state'

export interface ChatMessagesState extends ReduxObservableListState<ChatMessage> {
  isLoadingReadCount: boolean
  /** How many messages of the channel the member has read; null while they have read none. */
  readCount: number | null
}

/**
 * The slice is declared as a bare object, so its shape is known only through the type argument
 * given to each part below. The compiler cannot tell when such a type does not fit the name beside
 * it.
 */
declare module '~/state/root-state' {
  interface RootState {
    chat: object
  }
}

export const getState = ({ chat }: RootState) => chat

const part = partsOf(getState)

export const getChatMessages = part<ChatMessagesState>('chatMessages')
export const getOutbox = part<OutboxState>('outbox', '@@chatMessageQueue')
export const getChatModal = part<ChatModalState>('chatModal')
export const getChatSubscribers = part<ReduxObservableListState<PeopleRecord>>('chatSubscribers')
export const getUserSubscriptions = part<ReduxObservableListState<ChatChannel>>('userSubscriptions')
export const getVideoChatStartModal = part<ModalStateOf<{ channel: ChatChannel }>>('videoChatStart')
export const getVideoChatSession = part<VideoSessionState>('videoSession')

const selectRequest = (name: SessionRequestName) => (rootState: RootState) =>
  getVideoChatSession(rootState)[name]

/**
 * Looked up by command name when the requests are built. The satisfies clause makes a missing or
 * misspelt command a type error, while each entry keeps its own precise type.
 */
export const videoChatSessionRequestStates = {
  createSession: selectRequest('createSession'),
  startSession: selectRequest('startSession'),
  joinSession: selectRequest('joinSession'),
  inviteToSession: selectRequest('inviteToSession'),
  leaveSession: selectRequest('leaveSession'),
  endSession: selectRequest('endSession'),
  startRecording: selectRequest('startRecording'),
  stopRecording: selectRequest('stopRecording'),
  screenShot: selectRequest('screenShot'),
} satisfies Record<SessionRequestName, unknown>

/** Of the channel that is open; null while none is. */
export const getCurrentChatModalId = (rootState: RootState) => getChatModal(rootState).parentId
export const getChatModalSubscriptionRequest = (rootState: RootState) =>
  getChatModal(rootState).updateSubscription
