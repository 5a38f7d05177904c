import { BegunRows } from './begun-rows'
import type { DrawnRows } from './drawn-row'
import { RowHeights } from './row-heights'
import { getRowRange, type RowRange } from './row-range'

/** What scrolls the rows; none where the page does. */
function findPane(element: HTMLElement) {
  let pane = element.parentElement
  while (pane && !/auto|scroll/.test(getComputedStyle(pane).overflowY)) pane = pane.parentElement
  return pane
}

/** Follows the view over the rows of a list, and says which of them it needs. */
export class RowFollower {
  readonly rows: DrawnRows = new Map()
  readonly heights = new RowHeights(this.rows)
  readonly begun = new BegunRows(this.rows)
  /** The first row in the view, where it was. */
  private first?: { key: string; index: number }
  /** How far down the rows the view begins and ends. */
  private view?: readonly [start: number, end: number]
  private pane: HTMLElement | null = null

  constructor(private readonly startsAtEnd: boolean) {}

  /** Measures what is drawn, and gives the rows that are needed. */
  follow(holder: HTMLElement, keys: readonly string[], drawn: readonly RowRange[]) {
    this.heights.measure(keys, drawn, holder)
    this.begun.find(holder)
    this.pane = findPane(holder)
    return this.look(holder, keys)
  }

  /** The rows in the view and half a screen around it, by the heights that are known. */
  look(holder: HTMLElement, keys: readonly string[]): RowRange {
    const tops = this.heights.getTops(keys)
    const { top } = holder.getBoundingClientRect()
    const pane = this.pane?.getBoundingClientRect()
    const start = Math.max(pane?.top ?? 0, 0) - top
    const end = Math.min(pane?.bottom ?? innerHeight, innerHeight) - top
    this.view = [start, end]
    const [index] = getRowRange(tops, start, end)
    this.first = { key: keys[index] as string, index }
    const margin = innerHeight / 2
    return getRowRange(tops, start - margin, end + margin)
  }

  /** What cannot wait of rows that are to be drawn: of those that would be new below the view only some. */
  getUrgent(keys: readonly string[], ranges: readonly RowRange[], countBelow: number) {
    if (!this.view) return ranges
    const end = getRowRange(this.heights.getTops(keys), ...this.view)[1] + countBelow
    const urgent: RowRange[] = []
    let isWhole = true
    for (const [from, to] of ranges) {
      let start = from
      for (let index = Math.max(from, end); index < to; index += 1) {
        if (this.rows.has(keys[index] as string)) continue
        isWhole = false
        if (start < index) urgent.push([start, index])
        start = index + 1
      }
      if (start < to) urgent.push([start, to])
    }
    return isWhole ? ranges : urgent
  }

  /**
   * What stays drawn wherever the rows have gone since: those in which something is begun, and those in
   * the view, which the browser then holds in their place. At its start a list shows what is new there.
   */
  getKept(keys: readonly string[], [from, to]: RowRange) {
    const kept = this.begun.keys
      .map((key) => keys.indexOf(key))
      .filter((index) => index >= 0)
      .map((index): RowRange => [index, index + 1])
    const { key, index } = this.first ?? { index: 0 }
    if (key === undefined || key === keys[index] || (!index && !this.startsAtEnd)) return kept
    const shift = keys.indexOf(key) - index
    return shift < -index ? kept : [...kept, [from + shift, to + shift] as const]
  }
}
