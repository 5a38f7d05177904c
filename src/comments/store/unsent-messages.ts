import { CONVERSATION_COLLECTION } from '~/comments/names'
import { unsentInState } from '~/state/unsent/unsent-in-state'
import type { UnsentWork } from '~/state/unsent/unsent-work'
import type { OutgoingMessage } from './outbox'
import { getOutbox } from './selectors'

const describe =
  (status: UnsentWork['status']) =>
  ({ requestId, userId, channel, date }: OutgoingMessage): UnsentWork => ({
    kind: 'message',
    id: requestId,
    userId,
    target: { id: channel, collection: CONVERSATION_COLLECTION },
    since: date,
    status,
  })

export const unsentMessages = unsentInState(getOutbox, ({ messages, refused }) => [
  ...messages.map(describe('waiting')),
  ...refused.map(describe('refused')),
])
