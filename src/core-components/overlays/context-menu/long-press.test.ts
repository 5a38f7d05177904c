/*
 * Plays touches on a row against the long press service, with fake timers and a switchable build
 * target. A helper turns a list of places and rests into start, move and end calls, and returns
 * the first and last event for checking. The tests probe the limits of time, distance and finger
 * count, the moment of delivery, and the absence of handlers outside iOS.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { LongPress } from '~/core-components/lists/rows/list-item'
import { ContextMenuPolyfillService } from './long-press-service'

/**
 * Vitest lifts vi.mock above the imports, so the object that its factory uses has to be hoisted as
 * well.
 */
const target = vi.hoisted(() => ({ isIos: true }))
vi.mock('~/core-utilities/build-target', () => ({ isIosBuild: () => target.isIos }))

const onContextMenu = vi.fn()

/** A finger's way over a row: its places in px, and how long it rests at each. */
function press(steps: { at?: number; fingers?: number; rest: number }[], options: object = {}) {
  // A new service for each press keeps touch counts and timers of one case out of the next.
  const handlers = new ContextMenuPolyfillService().getHandlers()
  const send = (
    name: 'touchStartHandler' | 'touchMoveHandler' | 'touchEndHandler',
    at = 0,
    count = 1,
  ) => {
    const touches = Array.from({ length: count }, () => ({ pageX: at, pageY: 0 }))
    const event = { touches, preventDefault: vi.fn() }
    handlers?.[name]({ event, onContextMenu, ...options } as unknown as LongPress)
    return event
  }
  const [first, ...moves] = steps
  const start = send('touchStartHandler', first?.at, first?.fingers)
  vi.advanceTimersByTime(first?.rest ?? 0)
  for (const { at, fingers, rest } of moves) {
    send('touchMoveHandler', at, fingers)
    vi.advanceTimersByTime(rest)
  }
  // The end carries no touches, as when the last finger leaves the screen.
  const end = send('touchEndHandler', 0, 0)
  return { start, end }
}

beforeEach(() => {
  vi.useFakeTimers()
  onContextMenu.mockClear()
  target.isIos = true
  return () => void vi.useRealTimers()
})

it.each([
  ['a still finger', [{ rest: 600 }], true],
  ['one lifted too early', [{ rest: 599 }], false],
  ['two fingers', [{ rest: 700, fingers: 2 }], false],
  ['a second finger on the way', [{ rest: 100 }, { rest: 600, fingers: 2 }], false],
  ['one move of 3 px', [{ rest: 100 }, { at: 3, rest: 600 }], true],
  ['one move of 4 px', [{ rest: 100 }, { at: 4, rest: 600 }], false],
  ['two moves 2 px away', [{ rest: 100 }, { at: 2, rest: 10 }, { at: 2, rest: 600 }], false],
])('%s: %o is a long press: %s', (_name, steps, isLong) => {
  const { end } = press(steps)
  // Leaves time for the 300 ms between detection and delivery, and shows that a refused press does
  // not arrive late either.
  vi.advanceTimersByTime(1000)
  expect(onContextMenu).toHaveBeenCalledTimes(isLong ? 1 : 0)
  // Else the row, or the menu that has opened above it, would be tapped as well.
  expect(end.preventDefault).toHaveBeenCalledTimes(isLong ? 1 : 0)
})

it('tells the row 900 ms after the touch, with what is bound to it', () => {
  // The finger is lifted at 899 ms, after the detection at 600 and before the delivery at 900, so
  // the handler still runs. The null checks that a bound null is passed as the second argument.
  const { start } = press([{ rest: 899 }], { bindParam: null })
  expect(onContextMenu).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(onContextMenu).toHaveBeenCalledExactlyOnceWith(start, null)
})

it('stays out of the way where the web view reports long presses itself', () => {
  target.isIos = false
  expect(new ContextMenuPolyfillService().getHandlers()).toBeUndefined()
})
