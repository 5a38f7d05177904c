import type { Store } from '../../data/store'
import {
  type Branch,
  keysIn,
  type Link,
  linkIn,
  linksIn,
  listPath,
  pathTo,
  renewSight,
  type StoredModel,
} from '../../model'
import { allTasks } from './all-tasks'

/** Who is to do a task: nobody, once that person or team has gone. */
export function assigneeOf(store: Store, task: Branch | null) {
  const assignee = linkIn(task, 'assignedTo')
  return assignee && store.read(pathTo(assignee)) !== null ? assignee : null
}

/** Has those who look at the work of a person or team ask for it again: it names whose it is. */
export const renewWork = (context: StoredModel, assignee: Link) =>
  context.store.afterwards(`work of ${assignee.id}`, () => {
    const { store } = context
    const ids = [assignee.id, ...keysIn(store.read(listPath(assignee, 'aliases')))]
    for (const [link, task] of allTasks(store))
      if (ids.includes(linkIn(task, 'assignedTo')?.id ?? '')) renewSight(context, link)
  })

/** The users that a person or a team stands for. */
export function usersOf(store: Store, assignee: Link | null) {
  if (!assignee) return []
  const people =
    assignee.collection === 'teams' ? linksIn(store, assignee, 'members', 'personnel') : [assignee]
  return people.flatMap((person) => linkIn(store.read(pathTo(person)), 'user')?.id ?? [])
}
