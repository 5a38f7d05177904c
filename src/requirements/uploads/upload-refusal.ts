import type { MessageKey } from '~/i18n/en'
import { isApprovableLocked } from '~/projects/locks'

type WithStatus = { status?: string | null } | null | undefined

/** Why nothing can be added to a requirement by its status or that of its task; null when it can. */
export function getStatusRefusal(requirement: WithStatus, task: WithStatus): MessageKey | null {
  if (isApprovableLocked(requirement)) return 'requirements.files.upload.denied.status.message'
  return isApprovableLocked(task) ? 'tasks.files.upload.denied.status.message' : null
}
