import { lazy, Suspense } from 'react'
import { fetchAhead } from '~/platform/fetch-ahead'
import { ReactReduxModalHOC, type StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import { logger } from './logger'
import { actions, chatDialog } from './store/channel-modal'
import type { ChatModalState } from './store/chat-modal-state'
import { getChatModal } from './store/selectors'

const load = () => import('./components/chat-channel-modal')
fetchAhead(load)

const ChatChannelModal = lazy(load)

/** The chat loads when the app has time, and at the latest when somebody opens one. */
const ChatDialogBody = (props: StoreBoundModalProps & ChatModalState) => (
  <Suspense>
    <ChatChannelModal {...props} />
  </Suspense>
)

chatDialog.modalComponent = ReactReduxModalHOC(ChatDialogBody, {
  actions,
  getState: getChatModal,
  logger,
})
