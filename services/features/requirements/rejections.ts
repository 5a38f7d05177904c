import type { Store } from '../../data/store'
import { type Branch, isBranch, type Link, linkIn, linksIn, pathTo } from '../../model'
import { isFinished } from '../shared/all-tasks'
import { isOfTemplate } from '../shared/task-lists'

const HAS_REJECTION = 'has_rejection'
/** A task that was itself rejected, or is finished, keeps saying so. */
const GIVES_WAY = new Set<unknown>(['pending', 'in_progress', 'submitted'])

/** What a task gets back with its former status. */
const REMEMBERED = ['status', 'submittedOn', 'submittedBy']
/** Read only while a task has a rejection, and written anew with the next. */
const formerPath = ({ collection, id }: Link) => `${collection}-meta/${id}/before-rejection`

function hasRejectedFile(store: Store, requirement: Link) {
  return linksIn(store, requirement, 'files', 'file-fulfillments').some((place) => {
    const file = linkIn(store.read(pathTo(place)), 'currentFileAsset')
    return file && store.read(`${pathTo(file)}/status`) === 'rejected'
  })
}

function hasRejection(store: Store, task: Link) {
  const prefix = task.collection === 'tasks' ? '' : 'asset-'
  const sorts = ['file-requirements', 'form-requirements']
  return sorts
    .flatMap((sort) => linksIn(store, task, prefix + sort))
    .some((link) => {
      const requirement = store.read(pathTo(link))
      if (!isBranch(requirement)) return false
      if (requirement.status === 'rejected') return true
      return !isFinished(requirement) && hasRejectedFile(store, link)
    })
}

export const isNewlyRejected = (before: Branch | null, after: Branch | null) =>
  after?.status === 'rejected' && before?.status !== 'rejected'

/**
 * Whoever does a task looks at its own status: it tells them of rejected requirements and files for as
 * long as there are any, or until somebody gives it another. Asked whenever one of either has changed.
 */
export function followRejections(store: Store, requirement: Branch | null, isNew: boolean) {
  const link = linkIn(requirement, 'assetTask') ?? linkIn(requirement, 'task')
  const task = link && store.read(pathTo(link))
  if (!link || !isBranch(task) || isOfTemplate(task)) return
  const set = (members: Branch) =>
    store.write(REMEMBERED.map((name) => [`${pathTo(link)}/${name}`, members[name] ?? null]))
  if (isNew && GIVES_WAY.has(task.status) && !isFinished(requirement)) {
    const former = REMEMBERED.map((name) => [name, task[name]])
    store.write([[formerPath(link), Object.fromEntries(former)]])
    set({ status: HAS_REJECTION })
  } else if (task.status === HAS_REJECTION && !hasRejection(store, link)) {
    const former = store.read(formerPath(link))
    if (isBranch(former)) set(former)
  }
}
