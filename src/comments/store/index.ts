/*
 * Puts together the state and the epics of the slice 'chat'. Each ownPart pairs a reducer with the
 * selector of its part, and epics are spread in beside them, while the lists and the start modal
 * are handed over whole. A new reducer or epic has to be listed here to join the slice.
 */
import { chatDialogEpics } from '~/comments/chat-dialog'
import { defineSlice, ownPart } from '~/state/define-slice'
import { subscribersList, userSubscriptionsList } from './channel-lists'
import { channelModalEpics, chatModal } from './channel-modal'
import { chatMessages, messagesEpics } from './messages'
import { outbox, outboxEpics } from './outbox'
import { markOwnMessageRead, onMarkCommentsRead } from './read-marks'
import { getChatMessages, getChatModal, getOutbox, getVideoChatSession } from './selectors'
import { videoSessionRequests } from './video-sessions'
import { videoChatStartModal } from './video-start-modal'

export const chatSlice = defineSlice('chat', [
  ownPart(getChatMessages, chatMessages),
  ...messagesEpics,
  ownPart(getOutbox, outbox),
  ...outboxEpics,
  ownPart(getChatModal, chatModal),
  ...chatDialogEpics.epics,
  ...channelModalEpics,
  subscribersList,
  userSubscriptionsList,
  videoChatStartModal,
  ownPart(getVideoChatSession, videoSessionRequests.reducers.reducer),
  ...videoSessionRequests.epics.epics,
  onMarkCommentsRead,
  markOwnMessageRead,
])
