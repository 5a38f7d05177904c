import { buildLogger } from '~/personnel/logger'
import { IonicModal } from '~/state/modals/modal-wrappers'
import { ReactReduxModal } from '~/state/modals/react-redux-modal'
import type { PeopleChoice } from './people-choice'
import { getPeopleSelectorModal } from './selectors'

/**
 * The dialog in which somebody is chosen. It succeeds with the chosen record, and fails with null when
 * nobody was chosen.
 */
export const reactReduxModal = new ReactReduxModal<PeopleChoice>({
  ...getPeopleSelectorModal,
  modalOptions: {
    isLegacy: true,
    modalProps: {
      modalClass: 'PeopleSelectorModal',
      useScrollWrapper: false,
      animation: 'slide-in-right',
    },
  },
  ModalWrapper: IonicModal,
  loadComponent: async () =>
    (await import('~/personnel/components/people-selector-modal')).PeopleSelectorModalComponent,
  logger: buildLogger('redux'),
})
