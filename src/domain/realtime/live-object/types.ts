import type angular from 'angular'
import type { Observable } from 'rxjs'
import type { DatabaseEvent, DatabaseReference } from '~/platform/realtime-database'
import type { Filter } from './filters'
import type { ObjectStreamConfig } from './object-stream'
import type { Binding, BindingConfig } from './scope-binding'

export interface ObjectEvents<Child> extends Record<DatabaseEvent, unknown[]> {
  child_added: [child: Child, key: string]
  child_changed: [child: Child, old: Child, key: string]
  child_removed: [old: Child, key: string]
  /** The child, its former self and its key come when one child caused the event. */
  value: [object: LiveObject<Child>, child?: Child | null, old?: Child | null, key?: string]
}

export type ObjectCallback<Child, Event extends DatabaseEvent> = (
  ...args: ObjectEvents<Child>[Event]
) => void

/**
 * A keyed collection that follows a location of the database. Its children are its own properties,
 * by their keys: `childrenOf` lists them.
 */
export interface LiveObject<Child = unknown> {
  /** True to follow each child only until its first value. */
  $bindOnce: boolean
  $ref(): DatabaseReference
  $size(): number
  /**
   * Fulfils with the object when its first children are there, at the latest after 2500 ms with no
   * value. It does not say that the database has answered, and never rejects.
   */
  $loaded(): angular.IPromise<LiveObject<Child> | undefined>
  /** Once the database has said what there is: on a dead line that may be never. */
  $told(): PromiseLike<void>
  /** Tells the present state first: "value" once, "child_added" for each child. */
  $on<Event extends DatabaseEvent>(
    event: Event,
    callback: ObjectCallback<Child, Event>,
    context?: unknown,
  ): ObjectCallback<Child, Event>
  /** Without a callback every registration of the event goes. */
  $off<Event extends DatabaseEvent>(event: Event, callback?: ObjectCallback<Child, Event>): void
  /** Narrows the object to the children that its filters name; gives the id for `$removeFilter`. */
  $addFilter(filter: Filter): number
  $removeFilter(id: number): void
  /** Shows the object, or a list that mirrors its children, on a scope until the scope ends. */
  $bindToScope(scope: angular.IScope, config: string | BindingConfig): Binding
  /** The object at once and after its changes, at most once a second. */
  $toObservable(config?: ObjectStreamConfig): Observable<LiveObject<Child>>
  /** Ends all listening for good. The children stay as they are. */
  $destroy(): void
}

export const childrenOf = <Child>(object: LiveObject<Child>) => Object.values(object) as Child[]
