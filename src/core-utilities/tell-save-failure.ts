import { EDITING_GOES_ON, getFailureMessage } from './failures'
import { TOAST_TYPES, type ToastService } from './toast'

/** Says why a save has failed, and lets it fail. What is wrong with an entry has no status. */
export const tellSaveFailure =
  ($toast: Pick<ToastService, 'showI18nMessage'>) =>
  (error: unknown): never => {
    if (error === EDITING_GOES_ON) throw error
    const messageId = getFailureMessage(error, 'default.save.validation.message')
    $toast.showI18nMessage({ messageId, type: TOAST_TYPES.error })
    throw error
  }
