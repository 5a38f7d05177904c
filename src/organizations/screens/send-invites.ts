import type { InviteRow } from './invite-rows'

const AT_ONCE = 5

/**
 * Sends a few invitations at a time, to each address one, and gives the lines that failed. Once it is
 * called off, nobody else gets one.
 */
export async function sendInvites(
  rows: readonly InviteRow[],
  send: (row: InviteRow, address: string) => PromiseLike<unknown>,
  signal: AbortSignal,
) {
  const failures: { line: number; error: unknown }[] = []
  const waiting = new Map<string, InviteRow>()
  for (const row of rows) {
    const address = row.request.inviteeEmail.toLowerCase()
    if (!waiting.has(address)) waiting.set(address, row)
  }
  const queue = waiting.entries()
  const work = async () => {
    for (const [address, row] of queue) {
      if (signal.aborted) return
      try {
        await send(row, address)
      } catch (error) {
        failures.push({ line: row.line, error })
      }
    }
  }
  await Promise.all(Array.from({ length: AT_ONCE }, work))
  return failures.sort((a, b) => a.line - b.line)
}
