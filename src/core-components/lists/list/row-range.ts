/**
 * Rows are drawn and left out in groups of so many: a number that full lines of two, three or four
 * cards divide.
 */
export const GROUP = 12

/** Some rows that follow each other: those from the first number on and before the second. */
export type RowRange = readonly [from: number, to: number]

/** How far down each row begins; the last entry is the end of them all. */
export function getRowTops(heights: readonly number[]) {
  const tops = new Float64Array(heights.length + 1)
  heights.forEach((height, index) => {
    tops[index + 1] = (tops[index] as number) + height
  })
  return tops
}

/** The rows between two heights: one at least, also past the end. */
export function getRowRange(tops: Float64Array, start: number, end: number): RowRange {
  const count = tops.length - 1
  const topOf = (index: number) => tops[index] as number
  let first = 0
  while (first < count - 1 && topOf(first + 1) <= start) first += 1
  let next = first + 1
  while (next < count && topOf(next) < end) next += 1
  return [first, next]
}

/** Whole groups around ranges, in their order; what meets is one. Of a range past the end it is the last. */
export function joinGroups(ranges: readonly RowRange[], count: number): RowRange[] {
  const last = Math.max(count - 1, 0)
  const groups = ranges
    .map(([from, to]): RowRange => {
      const first = Math.max(Math.min(from, last), 0)
      const end = Math.ceil(Math.max(to, first + 1) / GROUP) * GROUP
      return [first - (first % GROUP), Math.min(end, count)]
    })
    .sort(([a], [b]) => a - b)
  const joined: RowRange[] = []
  for (const [from, to] of groups) {
    const before = joined.at(-1)
    if (before && from <= before[1])
      joined[joined.length - 1] = [before[0], Math.max(before[1], to)]
    else joined.push([from, to])
  }
  return joined
}
