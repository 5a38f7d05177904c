import type { ReactNode } from 'react'
import { Waiting } from '~/core-components/marks/waiting'
import { isWaiting } from '~/tasks/store/kept-statuses'
import { RefusedStatus } from './refused-status'
import { useKeptStatus, useSentStatus } from './use-sent-status'

/**
 * For the line of a record whose new status is on this device alone; else null. What else waits there says
 * more than a status that waits.
 */
export function useStatusNote(
  record?: { status?: string | null } | null,
  other?: ReactNode,
): ReactNode {
  const kept = useKeptStatus(record)
  const sent = useSentStatus(record, record?.status ?? null)
  if (kept?.state === 'refused') return <RefusedStatus kept={kept} />
  if (other) return other
  if (!isWaiting(sent)) return null
  return <Waiting />
}

export const StatusNote = ({ record }: { record?: { status?: string | null } | null }) =>
  useStatusNote(record)
