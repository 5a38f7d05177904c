import type { Store } from '../../data/store'
import { type Branch, isBranch, type Link, linkTo } from '../../model'

/** Those of projects and their templates, and those of single assets. */
export const TASK_COLLECTIONS = ['tasks', 'asset-tasks']

/** The tasks of all organizations. */
export const allTasks = (store: Store): [link: Link, task: Branch][] =>
  TASK_COLLECTIONS.flatMap((collection) =>
    Object.entries(store.read(collection) ?? {}).flatMap(([id, task]) =>
      isBranch(task) ? [[linkTo(collection, id), task] as [Link, Branch]] : [],
    ),
  )

/** Whether there is nothing left to do for a task, or for what one asks for. */
export const isFinished = (work: Branch | null) =>
  work?.status === 'approved' || work?.status === 'cancelled'
