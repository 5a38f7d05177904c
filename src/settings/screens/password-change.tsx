/*
 * Offers a button that requests a password letter and replaces it by a text once the request is
 * under way or answered. The click dispatches the request, its state comes back through the store,
 * and that state alone decides what is drawn.
 */
import { combineLatest, distinctUntilChanged, map, take } from 'rxjs'
import { getAuthProfile, getResetPassword } from '~/auth/selectors'
import { resetPasswordRequest } from '~/auth/store/requests'
import { Button } from '~/core-components/buttons/button'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { ButtonState, requestToButtonState } from '~/state/requests/button-state'

/**
 * A state without an entry here shows the button, so adding one takes the button away in that
 * state.
 */
const WORDS: Partial<Record<ButtonState, string>> = {
  [ButtonState.WORKING]: 'Sending password change email...',
  [ButtonState.SUCCESS]: "We've emailed you a link to update your password!",
  [ButtonState.ERROR]:
    'Uh oh, something went wrong. Please try again shortly. If the problem continues, please contact us so we can help you.',
}

interface PasswordChangeProps {
  mode: ButtonState
  onClick(): void
}

const PasswordChangeView = ({ mode, onClick }: PasswordChangeProps) =>
  WORDS[mode] ? (
    <p className="SettingsSection__row" role="status">
      {WORDS[mode]}
    </p>
  ) : (
    <Button
      className="button"
      label={<I18nMessage message="app.settings.auth.password.submit.label" />}
      onClick={onClick}
    />
  )

/** Has a letter sent to the member by which they choose a new password. */
export const PasswordChange = fuse<object, PasswordChangeProps>((state$, dispatch) => (props$) => {
  const onClick = () =>
    void state$.pipe(take(1)).subscribe((state) => {
      const { email } = getAuthProfile(state) ?? {}
      // Without an address there is nothing to send to, and the click does nothing.
      if (email) dispatch(resetPasswordRequest.actions.sendRequest({ email }))
    })
  // The mode passes only when it changes, so other changes of the state cause no new drawing.
  return combineLatest([
    props$,
    state$.pipe(
      map((state) => requestToButtonState(getResetPassword(state))),
      distinctUntilChanged(),
    ),
  ]).pipe(map(([, mode]) => ({ mode, onClick })))
})(PasswordChangeView)
