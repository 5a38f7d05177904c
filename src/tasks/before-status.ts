import { isLockedStatus } from '~/projects/locks'
import { isOver } from './task-status'

interface Work {
  id: string
  status?: string | null
}

/**
 * Sends what else belongs to some work that is handed in or closed. When it fails, the work keeps the status that
 * it has. Gives true when that may have taken long.
 */
type Preparation = (work: Work, isWanted: () => boolean) => PromiseLike<unknown>

const preparations = new Set<Preparation>()

export const beforeStatus = (prepare: Preparation) => void preparations.add(prepare)

/** Whoever hands work in, or closes it, means it with all that they have entered there. */
export async function prepareStatus(work: Work, status: string, isWanted: () => boolean) {
  const isClosing = isOver(status) || isLockedStatus(status)
  if (!isClosing || isLockedStatus(work.status)) return false
  const prepared = await Promise.all([...preparations].map((prepare) => prepare(work, isWanted)))
  return prepared.includes(true)
}
