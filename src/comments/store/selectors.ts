import type { ChatChannel, ChatMessage } from '~/comments/chat-records'
import {
  CHAT_MESSAGE_LIST_NAME,
  CHAT_MODAL_LIST_NAME,
  CHAT_OUTBOX_NAME,
  CHAT_SUBSCRIBERS_LIST_NAME,
  USER_SUBSCRIPTIONS_LIST_NAME,
  VIDEO_CHAT_START_NAME,
  VIDEO_SESSION_NAME,
} from '~/comments/names'
import type { PeopleRecord } from '~/personnel/people-record'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { ModalStateOf } from '~/state/modals/react-redux-modal'
import type { RootState } from '~/state/root-state'
import type { ChatModalState } from './chat-modal-state'
import type { OutboxState } from './outbox'
import type { SessionRequestName, VideoSessionState } from './video-session-state'

export interface ChatMessagesState extends ReduxObservableListState<ChatMessage> {
  isLoadingReadCount: boolean
  /** How many messages of the channel the member has read; null while they have read none. */
  readCount: number | null
}

export interface ChatState {
  [CHAT_MESSAGE_LIST_NAME]: ChatMessagesState
  [CHAT_OUTBOX_NAME]: OutboxState
  [CHAT_MODAL_LIST_NAME]: ChatModalState
  [CHAT_SUBSCRIBERS_LIST_NAME]: ReduxObservableListState<PeopleRecord>
  [USER_SUBSCRIPTIONS_LIST_NAME]: ReduxObservableListState<ChatChannel>
  [VIDEO_CHAT_START_NAME]: ModalStateOf<{ channel: ChatChannel }>
  [VIDEO_SESSION_NAME]: VideoSessionState
}

declare module '~/state/root-state' {
  interface RootState {
    chat: ChatState
  }
}

export const getState = ({ chat }: RootState) => chat

const select =
  <Name extends keyof ChatState>(name: Name) =>
  (rootState: RootState) =>
    getState(rootState)[name]

export const getChatMessages = select(CHAT_MESSAGE_LIST_NAME)
export const getOutbox = select(CHAT_OUTBOX_NAME)
export const getChatModal = select(CHAT_MODAL_LIST_NAME)
export const getChatSubscribers = select(CHAT_SUBSCRIBERS_LIST_NAME)
export const getUserSubscriptions = select(USER_SUBSCRIPTIONS_LIST_NAME)
export const getVideoChatStartModal = select(VIDEO_CHAT_START_NAME)
export const getVideoChatSession = select(VIDEO_SESSION_NAME)

const selectRequest = (name: SessionRequestName) => (rootState: RootState) =>
  getVideoChatSession(rootState)[name]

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
