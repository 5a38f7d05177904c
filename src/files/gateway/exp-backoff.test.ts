/*
 * Measures when doExpBackoff calls a request, using fake timers so that nearly a minute of waiting
 * takes no real time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { doExpBackoff } from './exp-backoff'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// The times count from the start, so the gaps grow from 1000 to 3250, 10,000 and 30,250. A code of
// 404 doesn't repeat an error of 500, which ends after one call.
it.each([
  ['fails for good', [], undefined, [250, 1250, 4500, 14_500, 44_750], 'rejected'],
  ['fails with another code', [{ code: 500 }], 404, [250], 'rejected'],
  ['comes later', [{ status: 404 }, 'done'], 404, [250, 1250], 'done'],
  [
    'is not ready',
    [{ ok: { statusCode: 201 } }, { ok: { statusCode: 201 } }, 'done'],
    404,
    [250, 1250, 4500],
    'done',
  ],
])('repeats what %s with growing waits', async (_, answers: unknown[], code, times, outcome) => {
  const start = Date.now()
  const calls: number[] = []
  const request = async () => {
    calls.push(Date.now() - start)
    const answer = answers[calls.length - 1] ?? new Error('down')
    if (answer === 'done') return answer
    const { ok } = answer as { ok?: unknown }
    if (ok) return ok
    throw answer
  }
  const settled = vi.fn()
  doExpBackoff(request, 5, 250, code).then(settled, () => settled('rejected'))
  // A minute reaches past the last try at 44,750, so a sixth call would show up.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(calls).toEqual(times)
  expect(settled).toHaveBeenCalledWith(outcome)
})
