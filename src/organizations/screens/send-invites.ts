import type { InviteRequest } from '~/organizations/domain/invite-request'
import type { InviteRow } from './invite-rows'

const AT_ONCE = 5

/**
 * Sends a few invitations at a time, to each address one, and gives the lines that failed. Who is
 * among the `invited` is left out; who gets a letter joins them. Once it is called off, nobody else does.
 */
export async function sendInvites(
  rows: readonly InviteRow[],
  invited: Set<string>,
  send: (request: InviteRequest) => PromiseLike<unknown>,
  signal: AbortSignal,
) {
  const failures: { line: number; error: unknown }[] = []
  const waiting = new Map<string, InviteRow>()
  for (const row of rows) {
    const address = row.request.inviteeEmail.toLowerCase()
    if (!invited.has(address) && !waiting.has(address)) waiting.set(address, row)
  }
  const queue = waiting.entries()
  const work = async () => {
    for (const [address, { line, request }] of queue) {
      if (signal.aborted) return
      try {
        await send(request)
        invited.add(address)
      } catch (error) {
        failures.push({ line, error })
      }
    }
  }
  await Promise.all(Array.from({ length: AT_ONCE }, work))
  return failures.sort((a, b) => a.line - b.line)
}
