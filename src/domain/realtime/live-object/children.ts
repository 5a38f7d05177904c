import angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'
import type { DeviceCache } from '~/core-utilities/persistent-cache'
import type { Emitter } from '~/domain/realtime/emitter'
import type { FirebaseListener } from '~/domain/realtime/firebase-listener'
import { keepRecord } from '~/domain/realtime/record-cache'
import type { Snapshot } from '~/platform/realtime-database'
import { childBuilder, type FirebaseObjectConfig } from './config'
import type { LiveObject, ObjectEvents } from './types'

interface Updatable {
  $update?(record: unknown): void
  $destroy?(): void
}

/**
 * The children of a live object. They are its own properties, so that whoever lists the object sees
 * them alone; their raw values are kept beside, in the order of arrival, and in the device's cache.
 */
export class Children<Child> {
  private readonly rawValues = new Map<string, unknown>()
  private readonly buildRecord

  constructor(
    private readonly owner: LiveObject<Child>,
    private readonly emitter: Emitter<ObjectEvents<Child>>,
    private readonly cache: DeviceCache,
    config: FirebaseObjectConfig<Child>,
  ) {
    this.buildRecord = childBuilder(config)
  }

  get size() {
    return this.rawValues.size
  }

  keys() {
    return [...this.rawValues.keys()]
  }

  has(key: string) {
    return this.rawValues.has(key)
  }

  get(key: string) {
    return (this.owner as unknown as Record<string, Child>)[key] as Child
  }

  /** Whether the child was made of another value than this one. */
  differs(key: string, raw: unknown) {
    return !angular.equals(this.rawValues.get(key), raw)
  }

  /** Raises "child_added" alone: the caller says when the whole value has changed. */
  add(snapshot: Snapshot, watcher?: FirebaseListener) {
    const key = snapshot.key() as string
    const raw = snapshot.val()
    const child = this.build(snapshot, raw, watcher)
    this.store(key, raw, child)
    this.emitter.emit('child_added', child, key)
    return child
  }

  change(snapshot: Snapshot) {
    const key = snapshot.key() as string
    const raw = snapshot.val()
    const old = this.get(key)
    const isUpdatable = typeof (old as Updatable)?.$update === 'function'
    const child = isUpdatable ? old : this.build(snapshot, raw)
    this.store(key, raw, child)
    if (isUpdatable) (old as Updatable).$update?.(angular.copy(raw))
    this.emitter.emit('child_changed', child, old, key)
    this.emitter.emit('value', this.owner, child, old, key)
  }

  /** Unless the record itself is gone, it stays in the cache and its instance stays alive. */
  remove(key: string, { isGone }: { isGone: boolean }) {
    if (!this.has(key)) return
    const old = this.get(key)
    this.rawValues.delete(key)
    delete (this.owner as unknown as Record<string, Child>)[key]
    if (isGone) this.cache.remove(key)
    this.emitter.emit('child_removed', old, key)
    this.emitter.emit('value', this.owner, null, old, key)
    if (isGone) (old as Updatable)?.$destroy?.()
  }

  private build(snapshot: Snapshot, raw: unknown, watcher?: FirebaseListener) {
    if (!isRecord(raw)) return raw as Child
    const record = Object.assign(angular.copy(raw), { $id: snapshot.key() })
    return Object.assign(this.buildRecord(record, watcher) as object, {
      $ref: () => snapshot.ref(),
    }) as Child
  }

  private store(key: string, raw: unknown, child: Child) {
    this.rawValues.set(key, raw)
    keepRecord(this.cache, key, raw)
    Object.defineProperty(this.owner, key, {
      value: child,
      configurable: true,
      enumerable: true,
      writable: true,
    })
  }
}
