/*
 * Sets up the modal that starts a call, tied to its part of the chat state; the dialog's code is
 * imported when the modal loads its component.
 */
import type { ChatChannel } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { ReactReduxModal } from '~/state/modals/react-redux-modal'
import { getVideoChatStartModal } from './selectors'

/** Asks whom to invite to a call. */
export const videoChatStartModal = new ReactReduxModal<{ channel: ChatChannel }>({
  ...getVideoChatStartModal,
  modalOptions: { isLegacy: true },
  loadComponent: async () => (await import('~/comments/video/call-start-dialog')).CallStartDialog,
  logger,
})
