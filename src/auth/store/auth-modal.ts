import type { AuthModalOptions } from '~/auth/auth-state'
import { AuthModalComponent } from '~/auth/components/auth-modal'
import { buildLogger } from '~/auth/logger'
import { AUTH_MODAL_PREFIX } from '~/auth/names'
import { getAuthModal } from '~/auth/selectors'
import { IonicModal } from '~/state/modals/modal-wrappers'
import {
  getIsShowingModal,
  type ModalStateOf,
  ReactReduxModal,
} from '~/state/modals/react-redux-modal'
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
  prefix: AUTH_MODAL_PREFIX,
  getState: (rootState): ModalStateOf<AuthModalOptions> => getAuthModal(rootState),
  modalOptions,
  modalComponent: AuthModalComponent,
  ModalWrapper: IonicModal,
  logger: buildLogger('modal'),
})

export const { actions } = reactReduxModal

export const isFormOpen = (state: RootState) => getIsShowingModal(getAuthModal(state))
