import { I18nMessage } from '~/core-utilities/i18n'

/** Why something is still on this device. The reason is a message key. */
export const Refusal = ({ reason }: { reason: string }) => (
  <span className="FormField__input_error">
    <I18nMessage message="unsent.refused.label" /> <I18nMessage message={reason} />
  </span>
)
