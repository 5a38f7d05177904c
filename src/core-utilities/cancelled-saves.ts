import { EDITING_GOES_ON } from './failures'

interface RunningSave {
  since: number
  cancelling: AbortController
}

const saves = new Set<RunningSave>()

/**
 * Follows something that a member saves to its end. The signal tells that they have cancelled it: what has
 * not reached the server by then is not to be sent any more, and nobody has to be told.
 */
export async function untilCancelled<Result>(
  save: (cancelled: AbortSignal) => PromiseLike<Result>,
): Promise<Result> {
  const running = { since: performance.now(), cancelling: new AbortController() }
  saves.add(running)
  const { signal } = running.cancelling
  try {
    return await save(signal)
  } catch (error) {
    throw signal.aborted ? EDITING_GOES_ON : error
  } finally {
    saves.delete(running)
  }
}

/** A step that nothing may follow once the member has cancelled. */
export const unlessCancelled = <Result>(step: PromiseLike<Result> | Result) =>
  untilCancelled(async (cancelled) => {
    const result = await step
    cancelled.throwIfAborted()
    return result
  })

/** For a dialog or an editor that its member cancels: what it has sent has begun since it opened, in ms. */
export function cancelSaves(since: number) {
  for (const save of saves) if (save.since >= since) save.cancelling.abort()
}
