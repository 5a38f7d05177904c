/*
 * Ties the chat dialog to the store: the same actions and logger serve the dialog's face and its
 * epics, and the state comes from one selector. The component is imported only when
 * `loadComponent` is called.
 */
import { bindFace } from '~/state/modals/dialog-face'
import { ReactReduxModalEpics } from '~/state/modals/react-redux-modal-epics'
import { logger } from './logger'
import { actions } from './store/channel-modal'
import { getChatModal } from './store/selectors'

export const chatDialogEpics = new ReactReduxModalEpics(actions, {
  ...bindFace(
    { loadComponent: async () => (await import('./components/chat-channel-modal')).default },
    { actions, getState: getChatModal, logger },
  ),
  isSingle: true,
  modalOptions: {
    isLegacy: true,
    modalProps: {
      modalClass: 'ChatChannelModal',
      useScrollWrapper: false,
      animation: 'slide-in-right',
    },
  },
  logger,
})
