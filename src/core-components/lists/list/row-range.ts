/**
 * Rows are drawn and left out in groups of so many: a number that full lines of two, three or four
 * cards divide.
 */
export const GROUP = 12

/** Which rows are drawn: those from the first number on and before the second. */
export type RowRange = readonly [from: number, to: number]

/** What is left of a range after rows have gone: at least the last group. */
export const limitRange = ([from, to]: RowRange, count: number): RowRange => {
  const last = count - 1
  const first = Math.min(from, last - (last % GROUP))
  return [first, Math.min(Math.max(to, first + GROUP), count)]
}

/** How far down each row begins; the last entry is the end of them all. */
export function getRowTops(heights: readonly number[]) {
  const tops = new Float64Array(heights.length + 1)
  heights.forEach((height, index) => {
    tops[index + 1] = (tops[index] as number) + height
  })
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
  return [first - (first % GROUP), Math.min(count, Math.ceil(next / GROUP) * GROUP)]
}
