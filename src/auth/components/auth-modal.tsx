import { clsx } from 'clsx'
import { getAuthModal } from '~/auth/selectors'
import { reactReduxModal } from '~/auth/store/auth-modal'
import { ReactReduxModalHOC } from '~/state/modals/react-redux-modal-hoc'
import type { AuthFormProps } from './auth-form'
import { AuthForm } from './auth-form-container'

/** The sign-in form as the body of a dialog. */
export const AuthModalComponent = ({ className, ...props }: AuthFormProps) => (
  <AuthForm
    showCloseButton
    {...props}
    className={clsx('card full-height-flex modal-auto-centered', className)}
    isModal
  />
)

export const AuthModal = ReactReduxModalHOC(AuthModalComponent, {
  actions: reactReduxModal.actions,
  getState: getAuthModal,
  logger: reactReduxModal.options.logger,
})

reactReduxModal.options.modalComponent = AuthModal
