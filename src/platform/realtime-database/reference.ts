import {
  child,
  type DataSnapshot,
  endAt,
  limitToFirst,
  limitToLast,
  onChildAdded,
  onChildChanged,
  onChildRemoved,
  onValue,
  orderByKey,
  push,
  type Query,
  query,
  remove,
  set,
  startAt,
  update,
} from 'firebase/database'
import { Observable } from 'rxjs'
import { writeUntil } from './take-back'

const SUBSCRIBE = {
  child_added: onChildAdded,
  child_changed: onChildChanged,
  child_removed: onChildRemoved,
  value: onValue,
}

export type DatabaseEvent = keyof typeof SUBSCRIBE

export const DATABASE_EVENTS = Object.keys(SUBSCRIBE) as DatabaseEvent[]

const LIMITS = { startAt, endAt, limitToFirst, limitToLast }

/** A part of a location's children, in the order of their keys. */
export interface KeyRange {
  startAt?: string
  endAt?: string
  limitToFirst?: number
  limitToLast?: number
}

/** What one location held at one moment. Cached data is shown through the same face. */
export interface Snapshot {
  key(): string | null
  val(): unknown
  exists(): boolean
  ref(): DatabaseReference
  child(path: string): Snapshot
  /** Ends early, and gives true, once the callback returns true. */
  forEach(callback: (child: Snapshot) => unknown): boolean
}

/** One location of the realtime database, or a range of its children. */
export class DatabaseReference {
  constructor(
    private readonly source: Query,
    private readonly narrowedTo?: KeyRange,
  ) {}

  /** The last part of the path; null at the root. */
  key() {
    return this.source.ref.key
  }

  /** The full address. */
  toString() {
    const address = this.source.ref.toString()
    return this.narrowedTo ? `${address}?${JSON.stringify(this.narrowedTo)}` : address
  }

  child(path: string) {
    return new DatabaseReference(child(this.source.ref, path))
  }

  parent() {
    const { parent } = this.source.ref
    return parent && new DatabaseReference(parent)
  }

  range(range: KeyRange) {
    const limits = Object.entries(range).map(([name, value]) =>
      LIMITS[name as keyof KeyRange](value as never),
    )
    return new DatabaseReference(query(this.source.ref, orderByKey(), ...limits), range)
  }

  /**
   * Calls back at every event until the returned function is called. When the database refuses the
   * read, it ends the listener by itself and says why to `onCancel`.
   */
  on(
    event: DatabaseEvent,
    callback: (snapshot: DatabaseSnapshot) => void,
    onCancel?: (error: Error) => void,
  ) {
    return SUBSCRIBE[event](
      this.source,
      (snapshot) => callback(new DatabaseSnapshot(snapshot)),
      onCancel,
    )
  }

  /** The first event of the kind; offline it waits for the connection. */
  once(event: DatabaseEvent) {
    return new Promise<DatabaseSnapshot>((resolve, reject) => {
      SUBSCRIBE[event](this.source, (snapshot) => resolve(new DatabaseSnapshot(snapshot)), reject, {
        onlyOnce: true,
      })
    })
  }

  /** Listens while it is subscribed, and fails when the database refuses the read. */
  observe(event: DatabaseEvent) {
    return new Observable<DatabaseSnapshot>((subscriber) =>
      this.on(
        event,
        (snapshot) => subscriber.next(snapshot),
        (error) => subscriber.error(error),
      ),
    )
  }

  /**
   * Settles, as the other writes do, when the server has confirmed or refused it. Without a connection it waits,
   * unless it is cancelled.
   */
  set(value: unknown, cancelled?: AbortSignal) {
    const { ref } = this.source
    return writeUntil(cancelled, ref, () => set(ref, value))
  }

  update(values: object, cancelled?: AbortSignal) {
    const { ref } = this.source
    return writeUntil(cancelled, ref, () => update(ref, values))
  }

  remove() {
    return remove(this.source.ref)
  }

  /** A child under a new key that sorts by time. Nothing is written yet. */
  push() {
    return new DatabaseReference(push(this.source.ref))
  }
}

export class DatabaseSnapshot implements Snapshot {
  constructor(private readonly source: DataSnapshot) {}

  key() {
    return this.source.key
  }

  /** A new copy at every call; null when nothing is stored. */
  val(): unknown {
    return this.source.val()
  }

  exists() {
    return this.source.exists()
  }

  ref() {
    return new DatabaseReference(this.source.ref)
  }

  child(path: string) {
    return new DatabaseSnapshot(this.source.child(path))
  }

  hasChild(path: string) {
    return this.source.hasChild(path)
  }

  forEach(callback: (child: Snapshot) => unknown) {
    const visit = (child: DataSnapshot) => callback(new DatabaseSnapshot(child)) === true
    return this.source.forEach(visit)
  }
}
