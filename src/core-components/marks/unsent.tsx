import { I18nMessage } from '~/core-utilities/i18n'
import { SvgIcon } from './icons'

interface UnsentProps {
  /** A message key. */
  message: string
  params?: object
}

/** Says of something that it is on this device alone, so that it never looks like what is saved. */
export const Unsent = (props: UnsentProps) => (
  <b className="unsent">
    <SvgIcon icon="Clock" />
    <I18nMessage {...props} />
  </b>
)
