/*
 * Presents the outbox as a list of unsent work, with messages still waiting first and those held
 * back as refused after them.
 */
import { CONVERSATION_COLLECTION } from '~/comments/names'
import { unsentInState } from '~/state/unsent/unsent-in-state'
import type { UnsentWork } from '~/state/unsent/unsent-work'
import type { HeldText } from './outbox'
import { getOutbox } from './selectors'

/**
 * Takes the status first, so that the function it returns can go straight to map.
 */
const describe =
  (status: UnsentWork['status']) =>
  ({ requestId, userId, channel, date, refusal }: HeldText): UnsentWork => ({
    kind: 'message',
    id: requestId,
    userId,
    target: { id: channel, collection: CONVERSATION_COLLECTION },
    since: date,
    status,
    refusal,
  })

export const unsentMessages = unsentInState(getOutbox, ({ messages, held }) => [
  ...messages.map(describe('waiting')),
  ...held.map(describe('refused')),
])
