import type { Store } from '../../data/store'
import { type Branch, type Link, linkIn, linksIn, linkTo, pathTo } from '../../model'

/** Who is to do a task: nobody, once that person or team has gone. */
export function assigneeOf(store: Store, task: Branch | null) {
  const assignee = linkIn(task, 'assignedTo')
  return assignee && store.read(pathTo(assignee)) !== null ? assignee : null
}

/** Whoever looks at what a person or team had to do hears that it is nobody's now. */
export const freeWork = (store: Store, assignee: Link) =>
  store.afterwards(`work of ${assignee.id}`, () => {
    const isTheirs = (task: Branch) => linkIn(task, 'assignedTo')?.id === assignee.id
    const work = ['tasks', 'asset-tasks'].flatMap((collection) =>
      Object.entries(store.read(collection) ?? {})
        .filter(([, task]) => isTheirs(task))
        .map(([id, task]) => [pathTo(linkTo(collection, id)), task] as const),
    )
    store.write(work)
  })

/** The users that a person or a team stands for. */
export function usersOf(store: Store, assignee: Link | null) {
  if (!assignee) return []
  const people =
    assignee.collection === 'teams' ? linksIn(store, assignee, 'members', 'personnel') : [assignee]
  return people.flatMap((person) => linkIn(store.read(pathTo(person)), 'user')?.id ?? [])
}
