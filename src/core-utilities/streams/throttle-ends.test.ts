/*
 * Steps a fake clock through windows of 100 ms and compares what got through so far. The sources
 * cover a stream that ends while a value is held, a subscriber that feeds its own source, and a
 * value that counts as urgent.
 */
import { concat, map, NEVER, of, Subject, timer } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { throttleEnds } from './throttle-ends'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('lets the first and the last value of each window through, the very last one too', () => {
  const seen: string[] = []
  const at = (time: number) => timer(time).pipe(map(() => String(time)))
  // `concat` starts each timer after the one before, so the values come at 0, 10, 30 and 130 ms.
  // 'end' replaces '100' in the window that closes at 200 ms, and completion waits for it.
  concat(at(0), at(10), at(20), at(100), of('end'))
    .pipe(throttleEnds(100))
    .subscribe({ next: (value) => seen.push(value), complete: () => seen.push('over') })
  vi.advanceTimersByTime(99)
  expect(seen).toEqual(['0'])
  vi.advanceTimersByTime(200)
  expect(seen).toEqual(['0', '20', 'end', 'over'])
})

it('takes what a value sets off at once into the window of that value', () => {
  const signal$ = new Subject<number>()
  const seen: number[] = []
  const running = concat(signal$, NEVER)
    .pipe(throttleEnds(100))
    .subscribe((value) => {
      seen.push(value)
      signal$.next(value + 1)
    })
  signal$.next(1)
  expect(seen).toEqual([1])
  vi.advanceTimersByTime(250)
  // Windows close at 100 and 200 ms, each releasing one value that sets off the next; 4 is still
  // held when the subscription ends.
  expect(seen).toEqual([1, 2, 3])
  running.unsubscribe()
  vi.advanceTimersByTime(250)
  expect(seen).toHaveLength(3)
})

it('lets an urgent value through at once, in place of those that waited', () => {
  const source$ = new Subject<string>()
  const seen: string[] = []
  source$.pipe(throttleEnds(100, (_last, next) => next === 'now')).subscribe((v) => seen.push(v))
  // 'now' discards the held 'b' and opens a new window, in which 'c' waits.
  for (const value of ['a', 'b', 'now', 'c']) source$.next(value)
  expect(seen).toEqual(['a', 'now'])
  vi.advanceTimersByTime(100)
  expect(seen).toEqual(['a', 'now', 'c'])
})
