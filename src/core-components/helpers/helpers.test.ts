/*
 * Checks the toggle streams, the tooltip text and the comparison of state changes. The stream
 * tests run on fake timers and record each value, plus an 'end' on completion, so that one array
 * shows both order and timing.
 */
import { Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createToggleOnceState, createToggleState, getItemTitle, shouldStateUpdate } from '.'

describe('switches', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  // Both builders fit this type, so one recorder serves them.
  const follow = (build: typeof createToggleState) => {
    const props$ = new Subject()
    const { handler, stream } = build(props$)
    const told: unknown[] = []
    stream.subscribe({ next: (value) => told.push(value), complete: () => told.push('end') })
    return { props$, handler, told }
  }

  it('flip at once, and take only the last of what follows within a moment', () => {
    const { handler, told } = follow(createToggleState)
    handler({ type: 'click' })
    handler(true)
    handler()
    // The click event counts as no value and flips false to true at once. `true` and the empty
    // call fall into the pause, where the later one wins: after 300 ms it flips to false.
    expect(told).toEqual([false, true])
    vi.advanceTimersByTime(300)
    expect(told).toEqual([false, true, false])
    vi.advanceTimersByTime(300)
    handler(false)
    // It is off already, so `false` tells nothing new.
    expect(told).toHaveLength(3)
  })

  it('end with their component, and forget what was still waiting', () => {
    const { props$, handler, told } = follow(createToggleState)
    handler()
    handler()
    props$.complete()
    vi.advanceTimersByTime(1000)
    expect(told).toEqual([false, true, 'end'])
  })

  it('turn on for good', () => {
    const { handler, told } = follow(createToggleOnceState)
    // Even `false` turns this one on, and the stream completes right there.
    handler(false)
    handler()
    expect(told).toEqual([false, true, 'end'])
  })
})

it.each([
  [{ name: 'Mast', description: 'North of the road' }, 'Mast\n\nNorth of the road'],
  [{ name: 'Mast', description: '' }, 'Mast'],
  [null, undefined],
])('the tooltip of %o is %j', (record, title) => expect(getItemTitle(record)).toBe(title))

it('a change counts only by what it holds', () => {
  const state: Record<string, unknown> = { a: 1, b: undefined }
  // Keys missing from the change don't count, so `{}` is no update, while the unknown key `c` is
  // one.
  expect([{}, { a: 1 }, { a: 2 }, { c: 1 }].map((it) => shouldStateUpdate(state, it))).toEqual([
    false,
    false,
    true,
    true,
  ])
})
