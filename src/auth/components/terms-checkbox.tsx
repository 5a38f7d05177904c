/*
 * Draws the checkbox for the terms with links to both documents; it keeps no state, so the tick
 * follows isAccepted.
 */
import { PRIVACY_URL, TOS_URL } from '~/core-utilities/constants'

interface TermsCheckboxProps {
  isAccepted: boolean
  disabled: boolean
  /**
   * Gets the new state, not the event. A sign-up can't be sent until this has been true.
   */
  onChange(isAccepted: boolean): void
}

/** The terms themselves are in English, and so is what is agreed to. */
export const TermsCheckbox = ({ isAccepted, disabled, onChange }: TermsCheckboxProps) => (
  <label className="AuthForm__terms">
    <input
      type="checkbox"
      checked={isAccepted}
      disabled={disabled}
      onChange={({ target }) => onChange(target.checked)}
    />
    <span>
      I agree to the{' '}
      <a href={TOS_URL} target="_new">
        terms of service
      </a>{' '}
      and{' '}
      <a href={PRIVACY_URL} target="_new">
        privacy policy
      </a>
      .
    </span>
  </label>
)
