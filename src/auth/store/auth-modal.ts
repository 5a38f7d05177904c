import type { AuthModalOptions } from '~/auth/auth-state'
import { AuthModalComponent } from '~/auth/components/auth-modal'
import { buildLogger } from '~/auth/logger'
import { getAuthModal } from '~/auth/selectors'
import { IonicModal } from '~/state/modals/modal-wrappers'
import { getIsShowingModal, ReactReduxModal } from '~/state/modals/react-redux-modal'
import type { RootState } from '~/state/root-state'

/** It belongs to the page that opened it, which closes it when it is left. */
export const modalOptions = {
  isLegacy: true,
  backdropClickToClose: false,
  hardwareBackButtonClose: false,
  keepOpenOnNav: true,
  modalProps: { modalClass: 'AuthModalWrapper', useScrollWrapper: false },
}

/** The sign-in form as a dialog. */
export const reactReduxModal = new ReactReduxModal<AuthModalOptions>({
  ...getAuthModal,
  modalOptions,
  modalComponent: AuthModalComponent,
  ModalWrapper: IonicModal,
  logger: buildLogger('modal'),
})

export const { actions } = reactReduxModal

export const isFormOpen = (state: RootState) => getIsShowingModal(getAuthModal(state))
