import { judgeFailure } from './failures'

interface Refusal {
  id: string
  error: unknown
}

/**
 * Sends at once what was chosen together. Where the server refuses that, one of them may have gone, which must
 * not stop the others: each goes by itself then. Gives those that were refused.
 */
export async function sendChosen(
  ids: readonly string[],
  send: (ids: string[]) => PromiseLike<unknown>,
): Promise<Refusal[]> {
  try {
    await send([...ids])
    return []
  } catch (error) {
    if (!ids.length || judgeFailure(error) !== 'refused') throw error
    if (ids.length === 1) return ids.map((id) => ({ id, error }))
    const refusals = await Promise.all(ids.map((id) => sendChosen([id], send)))
    return refusals.flat()
  }
}
