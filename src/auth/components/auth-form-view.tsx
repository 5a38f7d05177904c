/*
 * Draws the form for the mode it is given and reports typing, mode changes, sending and closing
 * through callbacks, while the values themselves stay with the parent. The form element's ref is
 * shared: useFormFocus uses it to give a lost focus back, and useRefusal takes it as the place of
 * the refused fields. The getError that comes out of useRefusal goes down to AuthFormFields, which
 * asks it about each field by name. While a request runs, the inputs and the buttons that lead
 * elsewhere are held back.
 */
import { clsx } from 'clsx'
import type { CSSProperties, SyntheticEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { Form } from '~/core-components/entry/form/form'
import { useRefusal } from '~/core-components/entry/form/use-refusal'
import { ButtonState } from '~/core-components/enums'
import { stopPropagation } from '~/core-components/helpers'
import { I18nComponent, I18nMessage } from '~/core-utilities/i18n'
import { AuthFormFields, type FieldLabels } from './auth-form-fields'
import type { AuthFormValues, FormMode } from './auth-form-model'
import { Brand } from './brand'
import { TermsCheckbox } from './terms-checkbox'
import { useFormFocus } from './use-form-focus'
import './auth-form.css'

interface AuthFormViewProps extends FieldLabels {
  className?: string
  isModal?: boolean
  showCloseButton?: boolean
  keyboardStyle?: CSSProperties
  mode: FormMode
  values: AuthFormValues
  /**
   * The state of the current mode's own request, not of all three.
   */
  buttonMode: ButtonState
  /**
   * This switches the button off; the submit handler checks the same condition again, since a
   * submit event can come without the button.
   */
  canSend: boolean
  /**
   * A message key, shown in LOGIN mode alone. The alert element is there even without a code, so
   * that a screen reader notices the text when it is put in.
   */
  errorCode?: string | null
  signupFailure?: unknown
  backLabel: string
  closeLabel: string
  onChange(change: Partial<AuthFormValues>): void
  onChangeMode(mode: FormMode): void
  /**
   * Receives the form's submit event as well as the button's click, so the handler has to cope
   * with both.
   */
  onSubmit(event: SyntheticEvent): void
  onClose(event: SyntheticEvent): void
}

/**
 * Looked up by mode, so each FormMode needs an entry here.
 */
const START_LABELS = {
  LOGIN: <I18nMessage message="onboarding.join.login.label" />,
  SIGNUP: <I18nMessage message="onboarding.join.signup.label" />,
  FORGOT_PASSWORD: <I18nMessage message="onboarding.join.sendemail.label" />,
}

/**
 * What isn't taken out by name stays in fields: the labels, values and onChange, which
 * AuthFormFields needs.
 */
export function BaseAuthFormView({
  className,
  isModal,
  showCloseButton,
  keyboardStyle,
  mode,
  buttonMode,
  canSend,
  errorCode,
  signupFailure,
  backLabel,
  closeLabel,
  onChangeMode,
  onSubmit,
  onClose,
  ...fields
}: AuthFormViewProps) {
  // SUCCESS doesn't count as working, so the inputs are usable again then, although submit in the
  // parent still sends nothing.
  const isWorking = buttonMode === ButtonState.WORKING
  // Undefined without a keyboard style. A change to a truthy value makes useFormFocus scroll the
  // focused element into the middle of the view, in a dialog too, where the style itself isn't
  // applied.
  const keyboardRoom = keyboardStyle?.paddingBottom
  // Holds a ref and an onFocus handler, both spread onto the form. React's focus events bubble, so
  // one handler there remembers the last focused element inside it.
  const focusing = useFormFocus({ mode, isWorking, keyboardRoom })
  const getError = useRefusal({
    place: focusing.ref,
    values: fields.values,
    failure: signupFailure,
    isSaving: isWorking,
  })
  return (
    // biome-ignore lint/a11y: only keeps clicks from what lies around the form
    <div
      className={clsx('AuthForm', isModal && 'AuthForm_modal', className)}
      style={isModal ? undefined : keyboardStyle}
      onClick={stopPropagation}
    >
      <Form {...focusing} className="AuthForm__body" onSubmit={onSubmit}>
        <header className="AuthForm__header">
          {mode === 'FORGOT_PASSWORD' && (
            <Button
              className="BaseButton AuthForm__back"
              iconClass="ion-android-arrow-back"
              title={backLabel}
              disabled={isWorking}
              onClick={() => onChangeMode('LOGIN')}
            />
          )}
          <Brand />
          {showCloseButton && (
            <Button
              className="BaseButton AuthForm__close"
              iconClass="ion-android-close"
              title={closeLabel}
              disabled={isWorking}
              onClick={onClose}
            />
          )}
        </header>
        {mode === 'LOGIN' && (
          <div className="AuthForm__error" role="alert">
            {errorCode && <I18nMessage message={errorCode} />}
          </div>
        )}
        {mode === 'FORGOT_PASSWORD' && (
          <p className="AuthForm__hint">
            <I18nMessage message="onboarding.join.resetpassword.message" />
          </p>
        )}
        <AuthFormFields {...fields} mode={mode} isWorking={isWorking} getError={getError} />
        {mode === 'LOGIN' && (
          <Button
            className="BaseButton AuthForm__forgot"
            label={<I18nMessage message="onboarding.join.resetpassword.label" />}
            disabled={isWorking}
            onClick={() => onChangeMode('FORGOT_PASSWORD')}
          />
        )}
        {mode === 'SIGNUP' && (
          <TermsCheckbox
            isAccepted={fields.values.acceptTosAndPrivacy}
            disabled={isWorking}
            onChange={(acceptTosAndPrivacy) => fields.onChange({ acceptTosAndPrivacy })}
          />
        )}
        <StatefulButton
          className="AuthForm__okay"
          usePropState
          mode={buttonMode}
          disabled={!canSend}
          startLabel={START_LABELS[mode]}
          onClick={onSubmit}
        />
      </Form>
    </div>
  )
}

/**
 * The parent passes no labels; they are filled in here from message codes. The prop names must
 * match those the view and AuthFormFields read, so a new text field needs its label added here and
 * in FieldLabels.
 */
export const AuthFormView = I18nComponent(BaseAuthFormView, [
  { prop: 'emailLabel', code: 'onboarding.join.email' },
  { prop: 'passwordLabel', code: 'onboarding.join.password' },
  { prop: 'passwordConfirmLabel', code: 'onboarding.join.password.confirm' },
  { prop: 'firstNameLabel', code: 'onboarding.join.first' },
  { prop: 'lastNameLabel', code: 'onboarding.join.last' },
  { prop: 'displayNameLabel', code: 'onboarding.join.displayname' },
  { prop: 'backLabel', code: 'default.back.label' },
  { prop: 'closeLabel', code: 'default.close.label' },
])
