import { type Query, select } from '../data/query'
import type { Store } from '../data/store'
import type { Value } from '../data/value'

/** A push to the client: "d" replaces what stands at a path, "m" replaces children below it. */
type Push = [action: 'd' | 'm', body: { p: string; d: unknown; t?: number }]

/** What a client watches: a path, or the children there that a query selects. */
export class Listen {
  /** The children that the client holds by its query. */
  private held = new Set<string>()

  constructor(
    readonly path: string,
    readonly query?: Query,
    readonly tag?: number,
  ) {}

  /** The push that brings the client up to date after changes at, above or below the path. */
  update(store: Store, changed: string[]): Push | null {
    const isWhole = changed.some((place) => place.length <= this.path.length)
    if (this.query) return this.updateQuery(store, this.query, isWhole ? null : changed)
    if (isWhole) return ['d', { p: this.path, d: store.read(this.path) }]
    const [only, ...others] = changed
    if (only !== undefined && others.length === 0) return ['d', { p: only, d: store.read(only) }]
    const children = changed.map((place) => [this.below(place), store.read(place)])
    return ['m', { p: this.path, d: Object.fromEntries(children) }]
  }

  private updateQuery(store: Store, query: Query, changed: string[] | null): Push | null {
    const { path: p, tag: t, held } = this
    const selected = select(store.read(p), query)
    this.held = new Set(Object.keys(selected))
    if (!changed) return ['d', { p, d: selected, t }]

    const touched = new Set(changed.map((place) => this.below(place).split('/')[0]))
    const d: Record<string, Value | null> = {}
    for (const key of held) if (!this.held.has(key)) d[key] = null
    for (const key of this.held)
      if (!held.has(key) || touched.has(key)) d[key] = selected[key] ?? null
    return Object.keys(d).length > 0 ? ['m', { p, d, t }] : null
  }

  private below(place: string) {
    return this.path === '' ? place : place.slice(this.path.length + 1)
  }
}
