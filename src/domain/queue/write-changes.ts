import { isRefusal } from '~/core-utilities/failures'
import type { DomainInstance } from '~/domain/entities'
import { settleEdits } from '~/domain/entities/records/settle-edits'
import { isOnScreen } from '~/domain/entities/revert-on-leave'

class Refusal<Reply> {
  constructor(readonly reply: Reply) {}
}

/**
 * Has the server write the changed fields of a record, and makes exactly those the stored values. What
 * it refuses stays an edit, and so does what is entered meanwhile. The answer goes on as it came.
 */
export async function writeChanges<Reply>(
  record: DomainInstance,
  send: (changes: Record<string, unknown>) => PromiseLike<Reply>,
): Promise<Reply> {
  let reply: Reply | undefined
  if (isOnScreen(record)) await settleEdits(record)
  try {
    await record.$$values.$write(async (changes) => {
      reply = await send(changes)
      if (isRefusal(reply)) throw new Refusal(reply)
    })
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
  }
  return reply as Reply
}
