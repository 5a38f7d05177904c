import { I18nMessage } from '~/core-utilities/i18n'

interface RefusalProps {
  /** What was refused, where that does not show beside it: a message key, as is the reason. */
  what?: string
  reason: string
}

/** Why something is still on this device. */
export const Refusal = ({ what, reason }: RefusalProps) => (
  <span className="FormField__input_error">
    <I18nMessage message="unsent.refused.label" />{' '}
    {what && (
      <>
        <I18nMessage message={what} />.{' '}
      </>
    )}
    <I18nMessage message={reason} />
  </span>
)
