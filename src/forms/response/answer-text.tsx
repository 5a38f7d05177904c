import { I18nMessage } from '~/core-utilities/i18n'
import { describeValue } from './describe-answer'
import type { FieldViewProps } from './field-props'

/** An answer that can only be read. */
export const AnswerText = (answer: FieldViewProps) => (
  <p className="FormFieldResponse__answer">
    {describeValue(answer) ?? (
      <i>
        <I18nMessage message="forms.response.default.placeholder" />
      </i>
    )}
  </p>
)
