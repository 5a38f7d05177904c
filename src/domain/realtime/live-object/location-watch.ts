import type { DeviceCache } from '~/core-utilities/persistent-cache'
import { keepSubscribed } from '~/domain/realtime/keep-subscribed'
import {
  DATABASE_EVENTS,
  type DatabaseReference,
  type DatabaseSnapshot,
  type Snapshot,
} from '~/platform/realtime-database'
import { CachedDataSnapshot } from './cached-snapshot'
import type { Children } from './children'

interface Options<Child> {
  root: DatabaseReference
  cache: DeviceCache
  children: Children<Child>
  raiseValue(): void
  /** The database has told the whole value. */
  onTold(): void
  onRefused(error: Error): void
  /** Reports the failure of one child, so that the others still come. */
  guard(work: () => void): void
}

/** Follows all children of a location: first those known to the device, then the database. */
export function watchLocation<Child>(options: Options<Child>) {
  const { root, cache, children, raiseValue, onTold, onRefused, guard } = options
  /** From the first whole value on, the database tells each change by itself. */
  let isCurrent = false
  let isRefused = false

  const apply = (snapshot: Snapshot) => {
    if (children.has(snapshot.key() as string)) children.change(snapshot)
    else children.add(snapshot)
  }

  const catchUp = (whole: DatabaseSnapshot) => {
    for (const key of children.keys())
      if (!whole.hasChild(key)) guard(() => children.remove(key, { isGone: true }))
    whole.forEach((snapshot) => {
      guard(() => {
        if (children.differs(snapshot.key() as string, snapshot.val())) apply(snapshot)
      })
    })
  }

  const handlers = {
    child_added: apply,
    child_changed: apply,
    child_removed: (snapshot: DatabaseSnapshot) =>
      children.remove(snapshot.key() as string, { isGone: true }),
  }

  new CachedDataSnapshot(null, cache.getAll?.(), root).forEach((snapshot) => {
    guard(() => children.add(snapshot))
  })
  raiseValue()

  return keepSubscribed(({ succeed, refuse }) => {
    const receive = (event: (typeof DATABASE_EVENTS)[number], snapshot: DatabaseSnapshot) => {
      if (event !== 'value') {
        if (isCurrent) handlers[event](snapshot)
        return
      }
      if (!isCurrent) catchUp(snapshot)
      isCurrent = true
      isRefused = false
      succeed()
      raiseValue()
      onTold()
    }
    const onCancel = (error: Error) => {
      isCurrent = false
      // One report for a series of refusals.
      if (!isRefused) onRefused(error)
      isRefused = true
      refuse()
    }
    const unsubscribe = DATABASE_EVENTS.map((event) =>
      root.on(
        event,
        (snapshot) => receive(event, snapshot),
        event === 'value' ? onCancel : undefined,
      ),
    )
    return () => {
      for (const end of unsubscribe) end()
    }
  })
}
