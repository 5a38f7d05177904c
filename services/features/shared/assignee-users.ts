import type { Store } from '../../data/store'
import { type Branch, type Link, linkIn, linksIn, pathTo } from '../../model'

/** Who is to do a task: nobody, once that person or team has gone. */
export function assigneeOf(store: Store, task: Branch | null) {
  const assignee = linkIn(task, 'assignedTo')
  return assignee && store.read(pathTo(assignee)) !== null ? assignee : null
}

/** The users that a person or a team stands for. */
export function usersOf(store: Store, assignee: Link | null) {
  if (!assignee) return []
  const people =
    assignee.collection === 'teams' ? linksIn(store, assignee, 'members', 'personnel') : [assignee]
  return people.flatMap((person) => linkIn(store.read(pathTo(person)), 'user')?.id ?? [])
}
