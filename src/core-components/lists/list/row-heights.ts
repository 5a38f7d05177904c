import { type DrawnRows, getPlace } from './drawn-row'
import { getRowTops, type RowRange } from './row-range'

/** Until a row has been drawn. */
const LIKELY_HEIGHT = 64

/** The heights of the rows that have been drawn, and a guess at the others. */
export class RowHeights {
  private readonly known = new Map<string, number>()
  private likely = LIKELY_HEIGHT
  private tops = getRowTops([])
  private topsOf?: readonly string[]
  /** Between two lines of rows; it counts as part of the upper one. */
  private gap = 0

  constructor(private readonly rows: DrawnRows) {}

  /** How far down each row of a list begins. */
  getTops(keys: readonly string[]) {
    if (this.topsOf !== keys) {
      this.tops = getRowTops(keys.map((key) => this.known.get(key) ?? this.likely))
      this.topsOf = keys
    }
    return this.tops
  }

  /** How high an element is that takes the place of some rows. */
  getRoom(keys: readonly string[], [from, to]: RowRange) {
    const tops = this.getTops(keys)
    return Math.max((tops[to] as number) - (tops[from] as number) - this.gap, 0)
  }

  measure(keys: readonly string[], drawn: readonly RowRange[], holder: Element) {
    this.gap = Number.parseFloat(getComputedStyle(holder).rowGap) || 0
    for (const [from, to] of drawn) this.measureRun(keys.slice(from, to))
  }

  /** Rows that follow each other. Of the cards in one line only the last counts. */
  private measureRun(keys: readonly string[]) {
    let nextTop: number | undefined
    let total = 0
    for (const key of [...keys].reverse()) {
      const place = getPlace(this.rows.get(key))
      const height = place ? (nextTop ?? place.bottom + this.gap) - place.top : 0
      nextTop = place?.top ?? nextTop
      total += height
      if (this.known.get(key) === height) continue
      this.known.set(key, height)
      this.topsOf = undefined
    }
    // It stays as it was first found: with each new guess the whole list would move a little.
    if (this.likely === LIKELY_HEIGHT && total) this.likely = total / keys.length
  }
}
