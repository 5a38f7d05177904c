import {
  CHAT_MESSAGE_LIST_NAME,
  CHAT_MODAL_LIST_NAME,
  CHAT_OUTBOX_NAME,
  CHAT_SUBSCRIBERS_LIST_NAME,
  USER_SUBSCRIPTIONS_LIST_NAME,
  VIDEO_CHAT_START_NAME,
  VIDEO_SESSION_NAME,
} from '~/comments/names'
import { combineSlices } from '~/state/slices'
import { subscribersList, userSubscriptionsList } from './channel-lists'
import { channelModalEpics, chatModal } from './channel-modal'
import { chatMessages, messagesEpics } from './messages'
import { outbox, outboxEpics } from './outbox'
import { markOwnMessageRead, onMarkCommentsRead } from './read-marks'
import type { ChatState } from './selectors'
import { videoSessionRequests } from './video-sessions'
import { videoChatStartModal } from './video-start-modal'

export const chat = combineSlices<ChatState>({
  [CHAT_MESSAGE_LIST_NAME]: chatMessages,
  [CHAT_OUTBOX_NAME]: outbox,
  [CHAT_MODAL_LIST_NAME]: chatModal,
  [CHAT_SUBSCRIBERS_LIST_NAME]: subscribersList.reducers.reducer,
  [USER_SUBSCRIPTIONS_LIST_NAME]: userSubscriptionsList.reducers.reducer,
  [VIDEO_CHAT_START_NAME]: videoChatStartModal.reducers.reducer,
  [VIDEO_SESSION_NAME]: videoSessionRequests.reducers.reducer,
})

export const epics = [
  ...messagesEpics,
  ...outboxEpics,
  ...channelModalEpics,
  ...subscribersList.epics.epics,
  ...userSubscriptionsList.epics.epics,
  ...videoChatStartModal.epics.epics,
  ...videoSessionRequests.epics.epics,
  onMarkCommentsRead,
  markOwnMessageRead,
]
