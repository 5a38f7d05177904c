import { createHash } from 'node:crypto'

/** Remembers what was worked out or heard last, by whatever it depends on. */
export class Recent<Value> {
  private readonly values = new Map<string, Value>()

  constructor(private readonly most: number) {}

  /** Requests may be long: only their hash is kept. */
  static keyOf(...parts: unknown[]) {
    return createHash('sha1').update(JSON.stringify(parts)).digest('base64')
  }

  get(key: string) {
    return this.values.get(key)
  }

  set(key: string, value: Value) {
    this.values.delete(key)
    this.values.set(key, value)
    if (this.values.size <= this.most) return
    for (const oldest of this.values.keys()) return void this.values.delete(oldest)
  }
}
