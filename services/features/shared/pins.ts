import type { Store } from '../../data/store'
import { isSame } from '../../data/value'
import {
  type Asker,
  type Branch,
  isBranch,
  type Link,
  linkIn,
  linksIn,
  linkTo,
  pathTo,
  readLinked,
  type StoredModel,
} from '../../model'
import { allTasks, isFinished } from './all-tasks'
import { assigneeOf, usersOf } from './assignee-users'

/** How much something matters to a member, as the app knows it. */
export const PRIORITY = { none: 0, auto: 1, pinned: 2 }

export const PINS = 'user-priorities'

/** A member has one pin of a record at most. */
export const pinId = (uid: string, target: Link) => uid + target.id

/** Whoever has pinned something sees it in their list, and hears when it changes. */
export const channelsOfPins = (store: Store, target: Link): [Link, string][] =>
  linksIn(store, target, 'priorities', PINS).flatMap((pin) => {
    const user = linkIn(store.read(pathTo(pin)), 'user')
    return user ? [[user, 'priorities']] : []
  })

/** The menu then marks their home, until they have looked there. */
export const markHome = ({ store, uid }: Pick<Asker, 'store' | 'uid'>, target: Link) =>
  store.write([
    [
      `users-metrics/${uid}/data/latestPriority`,
      { id: pinId(uid, target), date: Date.now(), isRead: false },
    ],
  ])

function raise(member: Asker, target: Link, isNews: boolean) {
  const { store, uid } = member
  const id = pinId(uid, target)
  const place = `${PINS}/${id}`
  if (isBranch(store.read(place))) return store.write([[`${place}/serverPriority`, PRIORITY.auto]])
  const date = Date.now()
  store.write([
    [
      place,
      {
        user: linkTo('users', uid),
        target: { ...target },
        priority: PRIORITY.auto,
        serverPriority: PRIORITY.auto,
        dateCreated: date,
        lastUpdated: date,
      },
    ],
  ])
  // Their home shows it only once they get access.
  if (isNews && readLinked(member, target)) markHome(member, target)
}

/** What a member has pinned by hand stays theirs. */
function lower({ store, uid }: Asker, target: Link) {
  const place = `${PINS}/${pinId(uid, target)}`
  const pin = store.read(place)
  if (!isBranch(pin)) return
  if (pin.priority === PRIORITY.auto) store.write([[place, null]])
  else store.write([[`${place}/serverPriority`, PRIORITY.none]])
}

const isRaised = ({ store, uid }: Asker, target: Link) =>
  store.read(`${PINS}/${pinId(uid, target)}/serverPriority`) === PRIORITY.auto

/** What people have to do is among their priorities, for as long as it is theirs to do. */
export function followAssignee(
  { store, model }: StoredModel,
  target: Link,
  before: Branch | null,
  after: Branch | null,
) {
  if (!after) return
  const isReopened = isFinished(before) && !isFinished(after)
  if (!isReopened && isSame(before?.assignedTo ?? null, after.assignedTo ?? null)) return
  const former = usersOf(store, linkIn(before, 'assignedTo'))
  const present = usersOf(store, linkIn(after, 'assignedTo'))
  for (const uid of former) if (!present.includes(uid)) lower({ store, model, uid }, target)
  for (const uid of present) {
    const member = { store, model, uid }
    // Of a new assignment they are told by whoever makes it.
    if (!isRaised(member, target)) raise(member, target, isReopened)
  }
}

/** The same for a member who stands for other people and teams than before. */
export function followMember(member: Asker) {
  const { store, uid } = member
  const known = new Map<string, boolean>()
  const standsFor = (assignee: Link | null) => {
    const path = assignee ? pathTo(assignee) : ''
    const answer = known.get(path) ?? usersOf(store, assignee).includes(uid)
    known.set(path, answer)
    return answer
  }
  for (const [target, task] of allTasks(store)) {
    const isTheirs = standsFor(assigneeOf(store, task))
    if (isTheirs === isRaised(member, target)) continue
    if (!isTheirs) lower(member, target)
    // Nobody needs old work among their priorities, until it is open again.
    else if (!isFinished(task) && readLinked(member, target)) raise(member, target, true)
  }
}
