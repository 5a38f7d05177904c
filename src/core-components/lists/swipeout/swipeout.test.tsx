/*
 * Checks the geometry of a swipe and the whole life of a Swipeout on a page. The pan recognizer is
 * mocked and hands its notices to the tests, which play the finger with them, while touches,
 * clicks and keys are sent as events. A width given by hand stands for the layout, and passing
 * time by exact amounts shows when the timers of the machine run out.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  click,
  find,
  openMeasuredPage,
  pass,
  press,
  send,
  settle,
} from '~/core-components/test-components'
import { type PanNotices, recognizePans } from '~/platform/pan-gesture'
import { Swipeout, type SwipeoutProps, splitObject } from '.'
import { getWidths, placeAt } from './swipe-geometry'

vi.mock('~/platform/pan-gesture')

const { draw, clear } = openMeasuredPage()
const onOpen = vi.fn()
const onClose = vi.fn()
const onClick = vi.fn()
let pan: PanNotices

beforeEach(() => {
  for (const mock of [onOpen, onClose, onClick]) mock.mockClear()
  vi.mocked(recognizePans).mockImplementation((_element, notices) => {
    pan = notices
    return vi.fn()
  })
})

const actions = (count: number) =>
  [...Array(count).keys()].map((index) => ({ text: `Action ${index}`, onClick }))

/** A row 500 px wide, with buttons of 100 px each. */
const show = async (props: Partial<SwipeoutProps> = {}) => {
  await draw(
    <Swipeout right={actions(4)} onOpen={onOpen} onClose={onClose} {...props}>
      Row
    </Swipeout>,
  )
  // Set after drawing, which is early enough: the row is measured anew during each pan and not
  // when it is first drawn.
  Object.defineProperty(find('.Swipeout-content'), 'offsetWidth', { value: 500 })
}
/**
 * The finger is let go where it was last seen, or at 0 when no distance is given.
 */
const swipe = (...distances: number[]) =>
  settle(() => {
    pan.onStart()
    for (const distance of distances) pan.onMove(distance)
    pan.onEnd(distances.at(-1) ?? 0)
  })
/**
 * Takes the first number of the transform, so translateX(-400px) gives -400. Without a transform
 * it gives NaN, which equals no expected offset but NaN.
 */
const getOffset = () => Number(/-?[\d.]+/.exec(find('.Swipeout-content').style.transform)?.[0])
const touch = (selector: string) =>
  send(selector, new Event('touchstart', { bubbles: true, cancelable: true }))

it('drags the content along, which lags beyond the buttons', () => {
  const widths = getWidths(500, 1, 1)
  expect(placeAt(-60, widths)).toEqual({ row: 500, offset: -60, left: 0, right: 60 })
  // The finger is 100 px beyond the left button, of which 100 ** 0.85, about 50, are followed: the
  // content lies at about 150 while the button stays fully seen at 100.
  expect(placeAt(200, widths)).toMatchObject({ offset: 100 + 100 ** 0.85, left: 100, right: 0 })
})

describe('a row', () => {
  // A pan opens the row beyond a third of its width (500 * 0.33 = 165) or beyond half of the
  // buttons, whichever is less. Four buttons are 400 px wide, so 165 decides; one is 100 px wide,
  // so 50 does. Dragging to the right finds no buttons there and opens nothing.
  it.each([
    [4, -150, 0],
    [4, -170, -400],
    [1, -40, 0],
    [1, -60, -100],
    [1, 200, 0],
  ])('with %i actions that is let go at %i px rests at %i px', async (count, distance, offset) => {
    await show({ right: actions(count) })
    await swipe(distance / 2, distance)
    await pass(250)
    expect(getOffset()).toBe(offset)
    expect(onOpen).toHaveBeenCalledTimes(offset ? 1 : 0)
  })

  it('takes a finger that rests for the end of its swipe', async () => {
    await show()
    await settle(() => {
      pan.onStart()
      pan.onMove(-170)
    })
    // After 500 ms without a move the machine ends the pan at its last distance, and 170 is beyond
    // 165. The late move then belongs to no pan.
    await pass(500)
    expect(getOffset()).toBe(-400)
    await settle(() => pan.onMove(-20))
    expect(getOffset()).toBe(-400)
  })

  it('closes by any touch beside its buttons, and then listens no more', async () => {
    await show()
    await swipe(-170)
    await touch('.Swipeout-text')
    await pass(250)
    expect(onClose).not.toHaveBeenCalled()
    await touch('main')
    await pass(249)
    expect(onClose).not.toHaveBeenCalled()
    await pass(1)
    expect(onClose).toHaveBeenCalledOnce()
    // Closing took the listeners off the body, so this touch keeps its default action.
    const later = new Event('touchstart', { bubbles: true, cancelable: true })
    await send('main', later)
    expect(later.defaultPrevented).toBe(false)
  })

  it('does not snap shut when it was opened again at once', async () => {
    await show()
    await swipe(-170)
    await touch('main')
    await pass(100)
    // The new pan cancels the close that the touch had asked for 100 ms before. The row never came
    // to be closed, so neither notice is repeated.
    await swipe(-200)
    await pass(1000)
    expect(getOffset()).toBe(-400)
    expect([onOpen.mock.calls.length, onClose.mock.calls.length]).toEqual([1, 0])
  })

  it('runs an action without a word to the row around it, and closes when it is to', async () => {
    const onRow = vi.fn()
    await show({ autoClose: true, onClick: onRow })
    await swipe(-170)
    // Both clicks stop short of the handler on the row. Each asks for closing, and the delay
    // counts from the later one.
    await click('.Swipeout-btn')
    await click('.Swipeout-cover')
    expect([onClick.mock.calls.length, onRow.mock.calls.length]).toEqual([1, 0])
    await pass(250)
    expect(getOffset()).toBe(0)
  })

  it('opens for the keyboard, and closes when that goes on', async () => {
    await show()
    // Focus alone opens the row to its full 400 px, with no pan before it.
    await settle(() => find('.Swipeout-btn').focus())
    expect(getOffset()).toBe(-400)
    await press('.Swipeout-btn', 'Enter')
    expect(onClick).toHaveBeenCalledOnce()
    await settle(() => find('.Swipeout-btn').blur(), 250)
    expect(getOffset()).toBe(0)
  })

  it('stays where it is while it is switched off, and tells nobody of its buttons', async () => {
    await show({ disabled: true })
    await swipe(-170)
    expect(getOffset()).toBe(0)
    expect(find('.Swipeout-actions').ariaHidden).toBe('true')
  })

  it('leaves nothing behind', async () => {
    await show()
    await swipe(-170)
    await touch('main')
    // The touch left a close waiting, which unmounting has to cancel.
    await clear()
    expect(vi.getTimerCount()).toBe(0)
  })
})

it('splits a record by names', () => {
  expect(splitObject({ a: 1, b: 2 }, ['a'])).toEqual([{ a: 1 }, { b: 2 }])
})
