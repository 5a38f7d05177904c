import { ERROR_400, ERROR_500 } from '~/core-utilities/i18n/error-messages'
import type { MessageKey } from '~/i18n/en'

/** What to tell when the server has made no new task or milestone; {child} is what it was to be. */
export function getCreateChildErrorMessage(status?: number | null): MessageKey {
  if (status === 401) return 'project.child.create.permission.denied.message'
  return status === 400 ? ERROR_400 : ERROR_500
}
