import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { ERROR_400, ERROR_500, getErrorStatus } from '~/core-utilities/i18n/error-messages'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'

/** What to tell when the server has made no new task or milestone; {child} is what it was to be. */
export function getCreateChildErrorMessage(status?: number | null): MessageKey {
  if (status === 401) return 'project.child.create.permission.denied.message'
  return status === 400 ? ERROR_400 : ERROR_500
}

/** Tells it by the error of the command, and the message key of what it was to be. */
export function tellCreateChildError(
  { $toast, $translate }: Pick<Services, '$toast' | '$translate'>,
  child: MessageKey,
  error: unknown,
) {
  if (error === EDITING_GOES_ON) return
  $toast.showI18nMessage({
    messageId: getCreateChildErrorMessage(getErrorStatus(error)),
    messageParams: { child: $translate.text(child) },
    type: 'error',
  })
}
