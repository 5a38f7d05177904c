import { getStatusFace } from '~/core-components/marks/status-face'
import { findTraits } from './task-status'

type Status = string | null | undefined

/** Whether somebody has decided about the work since it had the former status. */
export function isDecided(former: Status, status: Status) {
  if (status === former) return false
  // Work begins by itself with its first photo or answer.
  if (former === 'pending' && status === 'in_progress') return false
  // When the last rejection within it has gone, the server gives the work its status from before.
  const hadRejection = Boolean(former) && getStatusFace(former as string) === 'has_rejection'
  return !(hadRejection && findTraits(status).setBy === 'submit')
}
