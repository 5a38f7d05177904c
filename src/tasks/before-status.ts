import { constructAssetProjectId } from '~/app/model/asset-project-id'
import { getId, type RecordLink } from '~/core-utilities/links'
import { isLockedStatus } from '~/projects/locks'
import { isOver } from './task-status'

interface Work {
  id: string
  status?: string | null
}

/** How records name the work that they are part of: by links or, with short names, by ids. */
interface Part {
  id?: string
  requirement?: RecordLink | null
  task?: RecordLink | null
  assetTask?: RecordLink | null
  project?: RecordLink | null
  assetProject?: RecordLink | null
  tsk?: string
  aTk?: string
  prj?: string
  ast?: string
}

/** The ids of a record, and of all work that locks it once that is closed. */
export function getWork(record: object) {
  const { id, requirement, task, assetTask, project, assetProject, ...names }: Part = record
  const { tsk, aTk, prj, ast } = names
  const links = [requirement, task, assetTask, project, assetProject].map(getId)
  const ids = [id, ...links, tsk, aTk, prj, prj && ast && constructAssetProjectId(prj, ast)]
  return ids.filter((one) => typeof one === 'string')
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
