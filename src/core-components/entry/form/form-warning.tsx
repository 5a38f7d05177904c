import { SvgIcon } from '~/core-components/marks/icons'
import { I18nMessage } from '~/core-utilities/i18n'
import './form-warning.css'

/** Says above a form's fields what to know before they are filled in. */
export const FormWarning = ({ message }: { message: string }) => (
  <p className="FormWarning">
    <SvgIcon icon="Warning" />
    <I18nMessage message={message} />
  </p>
)
