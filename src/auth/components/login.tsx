import { clsx } from 'clsx'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import { actions, isFormOpen } from '~/auth/store/auth-modal'
import { Button } from '~/core-components/buttons/button'
import { Spinner } from '~/core-components/marks/spinner'
import { I18nMessage } from '~/core-utilities/i18n'
import { areDeviceWritesStopped } from '~/core-utilities/storage'
import { fuse } from '~/state/components/fuse'
import { AuthForm } from './auth-form-container'
import { Brand } from './brand'
import './entrance-page.css'
import './login.css'

interface LoginViewProps {
  className?: string
  /** It lies above the page, which would shine through while the form comes in. */
  isFormOpen: boolean
  onShowLogin(): void
}

/** After a logout the page is about to be built anew, and would lose what is typed into it. */
const isLeaving = areDeviceWritesStopped

/** The browser's sign-in page. The form itself is a dialog, which opens by itself. */
export const LoginView = ({ className, isFormOpen, onShowLogin }: LoginViewProps) => (
  <main className={clsx('EntrancePage LoginView', isFormOpen && 'LoginView_covered', className)}>
    <Brand className="LoginView__banner" />
    {isLeaving() ? (
      <Spinner name="spiral" />
    ) : (
      <Button
        className="button button-primary button-large LoginView__button"
        label={<I18nMessage message="onboarding.welcome.login" />}
        onClick={onShowLogin}
      />
    )}
  </main>
)

export const Login = fuse<{ className?: string }, LoginViewProps>((state$, dispatch) => {
  const onShowLogin = () => void dispatch(actions.showModal())
  const isFormOpen$ = state$.pipe(map(isFormOpen), distinctUntilChanged())
  return (props$) =>
    combineLatest([props$, isFormOpen$]).pipe(
      map(([props, isFormOpen]) => ({ ...props, isFormOpen, onShowLogin })),
    )
})(LoginView)

/** A phone's sign-in page has the form on it. */
export const MobileLogin = ({ className }: { className?: string }) => (
  <main className={clsx('MobileLogin', className)}>
    {isLeaving() ? <Spinner name="spiral" /> : <AuthForm initialMode="LOGIN" />}
  </main>
)
