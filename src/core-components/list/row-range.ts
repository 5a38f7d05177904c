/**
 * Rows are drawn and left out in groups of so many: a number that full lines of two, three or four
 * cards divide.
 */
export const GROUP = 12

/** Which rows are drawn, and the room that the others take above and below them. */
export interface RowRange {
  from: number
  to: number
  above: number
  below: number
}

/** How far down each row begins; the last entry is the end of them all. */
export function getRowTops(heights: Iterable<number>, count: number) {
  const tops = new Float64Array(count + 1)
  let index = 0
  for (const height of heights) {
    tops[index + 1] = (tops[index] as number) + height
    index += 1
  }
  return tops
}

/** The groups of rows between two heights. Past the end it is the last group. */
export function getRowRange(tops: Float64Array, start: number, end: number): RowRange {
  const count = tops.length - 1
  const topOf = (index: number) => tops[index] as number
  let first = 0
  while (first < count - 1 && topOf(first + 1) <= start) first += 1
  let next = first + 1
  while (next < count && topOf(next) < end) next += 1
  const from = first - (first % GROUP)
  const to = Math.min(count, Math.ceil(next / GROUP) * GROUP)
  return { from, to, above: topOf(from), below: topOf(count) - topOf(to) }
}
