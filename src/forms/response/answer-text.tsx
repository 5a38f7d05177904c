import type { ReactNode } from 'react'
import { I18nMessage } from '~/core-utilities/i18n'

/** An answer that can only be read. */
export const AnswerText = ({ children }: { children?: ReactNode }) => (
  <p className="FormFieldResponse__answer">
    {children || (
      <i>
        <I18nMessage message="forms.response.default.placeholder" />
      </i>
    )}
  </p>
)
