import { compareTime, max } from '~/core-utilities/times'

// What device and server both do with the spans of a timer.

export interface Interval {
  /** In ms since the epoch. */
  start: number
  /** Absent while the timer runs. */
  end?: number
  /** Of the entry in the task's time log, once there is one. */
  id?: string
}

export const isOpen = (interval?: Interval) =>
  interval !== undefined && typeof interval.end !== 'number'

export const intervalComparator = (a?: Interval, b?: Interval) =>
  compareTime(a?.start, b?.start) || compareTime(a?.end, b?.end)

/** With the new parts that are known, which an absent one does not hide. */
const extend = (interval: Interval, { end, id }: Partial<Interval>): Interval => ({
  ...interval,
  ...(end !== undefined && { end }),
  ...(id !== undefined && { id }),
})

/** The union of two lists of spans, those that overlap joined into one. */
export function mergeIntervals(a: readonly Interval[] = [], b: readonly Interval[] = []) {
  if (!a.length || !b.length) return [...a, ...b]
  const merged: Interval[] = []
  for (const next of [...a, ...b].sort(intervalComparator)) {
    const top = merged.at(-1)
    const isTogether = isOpen(top) || top?.start === next.start
    if (!top || (!isTogether && Number(top.end) < next.start)) merged.push(next)
    else
      merged[merged.length - 1] = extend(top, {
        end: max(top.end, next.end),
        id: isTogether ? next.id : undefined,
      })
  }
  return merged
}

export const calcTotalTime = (intervals: readonly Interval[] = []) =>
  intervals.reduce((total, { start, end }) => total + (end ? end - start : 0), 0)

/** What follows from a timer's spans, for screens that ask whether it runs and how long it has. */
export function summarize(intervals: readonly Interval[]) {
  const last = intervals.at(-1)
  return {
    totalTime: calcTotalTime(intervals),
    startedAt: last && isOpen(last) ? last.start : null,
    endedAt: last?.end ?? null,
  }
}
