import { clsx } from 'clsx'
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
