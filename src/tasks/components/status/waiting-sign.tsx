import { Waiting } from '~/core-components/marks/waiting'
import { useSentStatus } from './use-sent-status'

/** For the line of a record whose new status waits on this device; else null. */
export const useWaitingSign = (record?: { status?: string } | null) =>
  useSentStatus(record, record?.status ?? null)?.isWaiting ? <Waiting /> : null
