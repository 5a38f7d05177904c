/*
 * Builds the inputs for one mode of the form from a single helper, so every field typed into
 * shares the same wiring. Values come in from the parent, and each keystroke goes back through
 * onChange as a change of one property; nothing is stored here. Log-in shows email and password, a
 * password reset email alone, and a sign-up adds the confirmation, both names and a display name
 * that is worked out and can't be typed.
 */
import {
  type ChangeEvent,
  type FieldError,
  FormField,
  type FormFieldProps,
  INPUT_TYPES,
} from '~/core-components/entry/fields'
import { type AuthFormValues, type FormMode, getDisplayName } from './auth-form-model'

export interface FieldLabels {
  emailLabel: string
  passwordLabel: string
  passwordConfirmLabel: string
  firstNameLabel: string
  lastNameLabel: string
  displayNameLabel: string
}

interface AuthFormFieldsProps extends FieldLabels {
  mode: FormMode
  values: AuthFormValues
  isWorking: boolean
  /** What the server finds wrong with a field. */
  getError(name: string): FieldError
  onChange(change: Partial<AuthFormValues>): void
}

const REQUIRED = { nullable: false }
/**
 * These limits make the field warn but don't hold back sending: isValid checks no length, so the
 * password "abc" is warned about and can still be sent.
 */
const PASSWORD = { nullable: false, min: 6, max: 64 }
const NAME = { nullable: false, min: 1, max: 24 }

/**
 * The checkbox value is left out because it is a boolean and has no matching entry in FieldLabels.
 */
type TextName = Exclude<keyof AuthFormValues, 'acceptTosAndPrivacy'>

/** The fields of one mode. Their names tell browsers and password managers what to fill in. */
export function AuthFormFields({
  mode,
  values,
  isWorking,
  getError,
  onChange,
  ...labels
}: AuthFormFieldsProps) {
  const isSignup = mode === 'SIGNUP'
  // The name does three jobs: it picks the value, the label ("email" finds emailLabel) and the
  // property to change. The look is spread last so that it can replace the defaults, such as the
  // text type.
  const field = (name: TextName, look: Partial<FormFieldProps>) => (
    <FormField
      key={name}
      name={name}
      type={INPUT_TYPES.text}
      label={labels[`${name}Label`]}
      value={values[name]}
      error={getError(name)}
      validationMode="onBlur"
      isEditing
      isSaving={isWorking}
      onChange={({ target }: ChangeEvent) => onChange({ [name]: target.value })}
      {...look}
    />
  )
  return (
    <>
      {field('email', {
        type: INPUT_TYPES.email,
        autoComplete: 'username',
        constraints: isSignup ? REQUIRED : undefined,
      })}
      {mode !== 'FORGOT_PASSWORD' &&
        field('password', {
          type: INPUT_TYPES.password,
          autoComplete: isSignup ? 'new-password' : 'current-password',
          constraints: isSignup ? PASSWORD : undefined,
        })}
      {isSignup && (
        <>
          {field('passwordConfirm', {
            type: INPUT_TYPES.password,
            autoComplete: 'new-password',
            constraints: PASSWORD,
            // Compares with the password of the current render; null means that there is nothing
            // to report.
            onValidate: ({ next }) =>
              next === values.password
                ? null
                : {
                    value: next,
                    error: { code: 'onboarding.join.password.confirm.match.message' },
                  },
          })}
          <div className="AuthForm__names">
            {field('firstName', { autoComplete: 'given-name', constraints: NAME })}
            {field('lastName', { autoComplete: 'family-name', constraints: NAME })}
          </div>
          <FormField
            type={INPUT_TYPES.text}
            label={labels.displayNameLabel}
            value={getDisplayName(values)}
            isEditing
            disabledInput
          />
        </>
      )}
    </>
  )
}
