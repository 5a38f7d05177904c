import { EDITING_GOES_ON, getFailureMessage } from './failures'
import { TOAST_TYPES, type ToastService } from './toast'

type Toasts = Pick<ToastService, 'showI18nMessage'>

/** Says why something has failed. */
export const tellFailure = ($toast: Toasts, error: unknown, otherwise?: string) =>
  void $toast.showI18nMessage({
    messageId: getFailureMessage(error, otherwise),
    type: TOAST_TYPES.error,
  })

/** Says why a save has failed, and lets it fail. What is wrong with an entry has no status. */
export const tellSaveFailure =
  ($toast: Toasts) =>
  (error: unknown): never => {
    if (error !== EDITING_GOES_ON) tellFailure($toast, error, 'default.save.validation.message')
    throw error
  }
