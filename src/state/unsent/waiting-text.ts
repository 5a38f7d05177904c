import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { MessageKey } from '~/i18n/en'

/** What is said while this device has stored all that waits, and what while it lacks some. */
const TEXTS = {
  work: ['unsent.waiting.label', 'unsent.unstored.label'],
  answers: ['forms.answers.waiting.message', 'forms.answers.unstored.message'],
  messages: ['comments.waiting.message', 'comments.unstored.message'],
  session: ['auth.login.expired.message', 'auth.login.expired.unstored.message'],
} satisfies Record<string, [stored: MessageKey, unstored: MessageKey]>

/** What is said of work that is to be sent: that it waits on this device only where it was stored there. */
export function getWaitingText(work: keyof typeof TEXTS = 'work'): MessageKey {
  const [stored, unstored] = TEXTS[work]
  return currentOf(unstoredReason$) ? unstored : stored
}
