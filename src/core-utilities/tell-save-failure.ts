import { EDITING_GOES_ON, getFailureMessage } from './failures'
import { nameSome } from './lists'
import { TOAST_TYPES, type ToastService } from './toast'

type Toasts = Pick<ToastService, 'showI18nMessage'>

/** Says why something has failed. */
export const tellFailure = ($toast: Toasts, error: unknown, otherwise?: string) =>
  void $toast.showI18nMessage({
    messageId: getFailureMessage(error, otherwise),
    type: TOAST_TYPES.error,
  })

interface Refused {
  name?: string | null
  error: unknown
}

/** Says of those that were chosen together which ones were refused, and why. */
export function tellRefused(
  $toast: Toasts,
  refused: readonly Refused[],
  messageId = 'failure.refused.message',
) {
  const reasons = new Map<string, string[]>()
  for (const { name, error } of refused) {
    const reason = getFailureMessage(error)
    reasons.set(reason, [...(reasons.get(reason) ?? []), name ?? ''])
  }
  for (const [reason, names] of reasons)
    void $toast.showI18nMessage({
      messageId,
      messageParams: { names: nameSome(names) },
      i18nMessageParams: { reason },
      type: TOAST_TYPES.error,
    })
}

/** Says why a save has failed, and lets it fail. What is wrong with an entry has no status. */
export const tellSaveFailure =
  ($toast: Toasts) =>
  (error: unknown): never => {
    if (error !== EDITING_GOES_ON) tellFailure($toast, error, 'default.save.validation.message')
    throw error
  }
