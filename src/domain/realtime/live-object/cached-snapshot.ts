import type { DatabaseReference, Snapshot } from '~/platform/realtime-database'

/** Cached data in the form in which the database delivers it. */
export class CachedDataSnapshot implements Snapshot {
  constructor(
    readonly $key: string | null,
    readonly $value: unknown,
    readonly $ref: DatabaseReference,
  ) {}

  key() {
    return this.$key
  }

  /** The cached value itself: copy it before changing it. */
  val() {
    return this.$value
  }

  ref() {
    return this.$ref
  }

  exists() {
    return this.$value !== null && this.$value !== undefined
  }

  /** One level deep only. */
  child(path: string) {
    const value = this.$value ? (this.$value as Record<string, unknown>)[path] : null
    return new CachedDataSnapshot(path, value, this.$ref.child(path))
  }

  forEach(callback: (child: Snapshot) => unknown) {
    return Object.keys(this.$value ?? {}).some((key) => callback(this.child(key)) === true)
  }
}
