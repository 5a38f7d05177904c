import type { Store } from '../../data/store'
import { type Link, linkIn, linksIn, pathTo } from '../../model'

/** The users that a person or a team stands for. */
export function usersOf(store: Store, assignee: Link | null) {
  if (!assignee) return []
  const people =
    assignee.collection === 'teams' ? linksIn(store, assignee, 'members', 'personnel') : [assignee]
  return people.flatMap((person) => linkIn(store.read(pathTo(person)), 'user')?.id ?? [])
}
