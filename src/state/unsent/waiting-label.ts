import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { MessageKey } from '~/i18n/en'

/** What is said of work that is to be sent: that it waits on this device only where it was stored there. */
export const getWaitingLabel = (): MessageKey =>
  currentOf(unstoredReason$) ? 'unsent.unstored.label' : 'unsent.waiting.label'
