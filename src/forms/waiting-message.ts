import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { MessageKey } from '~/i18n/en'

/** What only passes is no reason to fear for answers that the device holds. */
export const getWaitingMessage = (): MessageKey =>
  currentOf(unstoredReason$) ? 'forms.answers.unstored.message' : 'forms.answers.waiting.message'
