import { Unsent } from '~/core-components/marks/unsent'
import { I18nMessage } from '~/core-utilities/i18n'
import { useSentStatus } from './use-sent-status'

export const WaitingSign = () => (
  <Unsent>
    <I18nMessage message="unsent.waiting.label" />
  </Unsent>
)

/** For the line of a record whose new status waits on this device; else null. */
export const useWaitingSign = (record?: { status?: string } | null) =>
  useSentStatus(record, record?.status ?? null)?.isWaiting ? <WaitingSign /> : null
