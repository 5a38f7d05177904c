/*
 * Checks the image panel on three levels: the arithmetic that places a picture, the reading of a
 * touch as a gesture, and the whole directive in a legacy Angular app. The first two call pure
 * functions with tables of numbers. The last runs on fake timers, with a stubbed `Image` and
 * canvas context, so each test must advance the clock itself before pictures load, frames are
 * drawn or animations end.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { platform } from '~/core-utilities/device-services/device'
import { imagePanelModule } from '.'
import { readGesture } from './gestures'
import { fitIn, keepInside, zoom } from './picture-place'

describe('the place of a picture', () => {
  const frame = { width: 400, height: 800 }
  const wide = { frame, picture: { width: 1600, height: 800 } }
  const small = { frame, picture: { width: 101, height: 50 } }

  // The wide picture is limited by its width: 400 / 1600 = 0.25, so it is 200 high and starts at
  // (800 - 200) / 2 = 300. The small one stays at 1, and its 149.5 is rounded to 150.
  it.each([
    [wide, { scale: 0.25, x: 0, y: 300 }],
    [small, { scale: 1, x: 150, y: 375 }],
  ])('shows it whole, and no larger than it is: %j', (scene, place) => {
    expect(fitIn(scene)).toEqual(place)
    expect(keepInside(fitIn(scene), scene)).toEqual(place)
  })

  it('zooms about a point, but not out of sight', () => {
    // From 0.25 to 0.5 the picture doubles, so every distance from the point does too: x = 100 -
    // 100 * 2 = -100, y = 400 - 100 * 2 = 200.
    const place = zoom({ scale: 0.25, x: 0, y: 300 }, wide, 25, { x: 100, y: 400 })
    expect(place).toEqual({ scale: 0.5, x: -100, y: 200 })
    // A scale of 0.2 would make it 320 by 160, smaller than the frame both ways. `toBe` holds
    // because `zoom` then returns the very same object.
    expect(zoom(place, wide, -30, { x: 0, y: 0 })).toBe(place)
  })

  // At 0.5 the picture is 800 by 400. Its x may lie between 400 - 800 = -400 and 0, while its
  // height leaves room, so y is always centred at 200.
  it.each([
    [
      { x: 50, y: 0 },
      { x: 0, y: 200 },
    ],
    [
      { x: -700, y: 900 },
      { x: -400, y: 200 },
    ],
    [
      { x: -10, y: 0 },
      { x: -10, y: 200 },
    ],
  ])('leaves no gap beside it: from %j to %j', (from, to) => {
    expect(keepInside({ scale: 0.5, ...from }, wide)).toEqual({ scale: 0.5, ...to })
  })
})

// Each row changes a quiet touch of 100 ms at one limit. From 300 to 600 ms a touch is neither tap
// nor long press, 4 px of travel is no longer a tap, and a tie between across and down counts as
// down or up.
it.each([
  [{}, 'tap'],
  [{ sinceLastStart: 299 }, 'dbltap'],
  [{ duration: 300 }, undefined],
  [{ duration: 600 }, undefined],
  [{ duration: 601 }, 'longpress'],
  [{ travel: { x: 3.9, y: 3.9 } }, 'tap'],
  [{ travel: { x: 4, y: 0 }, moved: { x: 4, y: 0 } }, undefined],
  [{ travel: { x: 200, y: 0 }, moved: { x: -200, y: 199 } }, 'swipeleft'],
  [{ travel: { x: 200, y: 0 }, moved: { x: 200, y: 0 } }, 'swiperight'],
  [{ travel: { x: 200, y: 0 }, moved: { x: 200, y: -200 } }, 'swipeup'],
  [{ travel: { x: 200, y: 0 }, moved: { x: 0, y: 200 } }, 'swipedown'],
])('reads the touch %j as %s', (touched, gesture) => {
  const still = { travel: { x: 0, y: 0 }, moved: { x: 0, y: 0 } }
  expect(readGesture({ duration: 100, sinceLastStart: 900, ...still, ...touched })).toBe(gesture)
})

describe('the panel', () => {
  const drawImage = vi.fn()
  /** Where the picture was last drawn, and how wide. */
  const shown = () => {
    // One frame passes, so that a changed place gets drawn. If nothing changed, the last drawing
    // is reported again.
    vi.advanceTimersByTime(16)
    return drawImage.mock.lastCall?.slice(1, 4).map(Math.round)
  }

  // Stands in for `Image`: an address ending in `heic` fails, any other loads, both a timer later
  // as in a browser.
  class Picture extends EventTarget {
    naturalWidth = 800
    naturalHeight = 400
    set src(address: string) {
      const isDamaged = address.endsWith('heic')
      setTimeout(() => this.dispatchEvent(new Event(isDamaged ? 'error' : 'load')))
    }
  }

  const open = (isPhone: boolean) => {
    const handlers = { closed: vi.fn(), next: vi.fn() }
    vi.spyOn(platform, 'isWebView').mockReturnValue(isPhone)
    const { draw, scope } = startLegacy([imagePanelModule])
    // The handlers are written in two ways on purpose: `closed()` is a call, `next` just names a
    // function, and the panel must run both.
    const host = draw(
      `<image-panel image-url="url" on-img-dbl-tap="closed()" on-img-swipe-left="next" on-img-failure="failed()"></image-panel>`,
      { url: 'crane.jpg', ...handlers },
    )
    const canvas = host.querySelector('canvas') as HTMLCanvasElement
    // Gives the canvas a size without real layout. At 400 by 400 the 800 by 400 picture fits at
    // scale 0.5, 400 wide and 100 from the top.
    Object.defineProperties(canvas, { clientWidth: { value: 400 }, clientHeight: { value: 400 } })
    vi.advanceTimersByTime(50)
    /** Of several fingers the first one goes. */
    const touch = (type: string, ...points: [number, number][]) => {
      const touches = points.map(([clientX, clientY]) => ({ clientX, clientY }))
      const isEnd = type === 'touchend'
      // On `touchend` the lifted finger is in `changedTouches`, and those still down are in
      // `targetTouches`.
      const event = Object.assign(new Event(type, { cancelable: true }), {
        targetTouches: isEnd ? touches.slice(1) : touches,
        changedTouches: isEnd ? touches.slice(0, 1) : touches,
      })
      canvas.dispatchEvent(event)
      return event.defaultPrevented
    }
    const doubleTap = () => {
      // No time passes between the two taps, so the second is well within the 300 ms of a double
      // tap.
      for (const type of ['touchstart', 'touchend', 'touchstart', 'touchend']) touch(type, [9, 9])
    }
    return { ...handlers, canvas, scope, touch, doubleTap }
  }

  beforeEach(() => {
    vi.useFakeTimers()
    vi.stubGlobal('Image', Picture)
    const context = { drawImage, clearRect() {}, fillRect() {}, scale() {} }
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never)
    return () => vi.restoreAllMocks()
  })
  afterEach(() => {
    vi.unstubAllGlobals()
    vi.useRealTimers()
    document.body.replaceChildren()
  })

  it('zooms by two fingers, and goes back by a double tap before it closes by one', () => {
    const { touch, doubleTap, closed } = open(true)
    expect(shown()).toEqual([0, 100, 400])
    touch('touchstart', [150, 200], [250, 200])
    // The first move just records the spread of 100. The next has 150, which adds 50 hundredths:
    // scale 1, and about (200, 200) x goes from 0 to -200 and y from 100 to 0.
    touch('touchmove', [150, 200], [250, 200])
    expect(touch('touchmove', [125, 200], [275, 200])).toBe(true)
    expect(shown()).toEqual([-200, 0, 800])
    touch('touchend', [125, 200])
    vi.advanceTimersByTime(1000)
    doubleTap()
    expect(closed).not.toHaveBeenCalled()
    // Longer than the 365 ms of the way back, and long enough that the next tap is not paired with
    // the last one.
    vi.advanceTimersByTime(400)
    expect(shown()).toEqual([0, 100, 400])
    doubleTap()
    expect(closed).toHaveBeenCalledOnce()
  })

  it('takes no quick pinch for a double tap, nor a tap that follows it', () => {
    const { touch, closed } = open(true)
    touch('touchstart', [150, 200])
    touch('touchstart', [150, 200], [250, 200])
    touch('touchend', [150, 200], [250, 200])
    touch('touchend', [250, 200])
    // Comes at once after the pinch, yet is read as a single tap, because lifting one of several
    // fingers forgets the start before.
    for (const type of ['touchstart', 'touchend']) touch(type, [9, 9])
    expect(closed).not.toHaveBeenCalled()
  })

  it('hears the first tap after a pinch that the browser has cancelled', () => {
    const { touch, doubleTap, closed } = open(true)
    touch('touchstart', [150, 200], [250, 200])
    // The panel does not listen to this event, so the next lone `touchstart` has to clear the
    // memory of two fingers.
    touch('touchcancel')
    vi.advanceTimersByTime(1000)
    doubleTap()
    expect(closed).toHaveBeenCalledOnce()
  })

  it('leads on by a flick, which closes nothing', () => {
    const { touch, closed, next } = open(true)
    touch('touchstart', [300, 200])
    touch('touchmove', [100, 200])
    // 200 px in 20 ms is 10 px per ms, well above the 1.5 that a swipe needs.
    vi.advanceTimersByTime(20)
    touch('touchend', [100, 200])
    expect([next.mock.calls.length, closed.mock.calls.length]).toEqual([1, 0])
  })

  it('tells of a picture that can not be shown', () => {
    const failed = vi.fn()
    const { scope } = open(true)
    Object.assign(scope, { failed, url: 'crane.heic' })
    scope.$apply()
    // Time for the `error` event and for the `$applyAsync` that passes it on.
    vi.advanceTimersByTime(50)
    expect(failed).toHaveBeenCalledOnce()
  })

  it('takes the mouse where there is one, and nothing once it has gone', () => {
    const { canvas, scope } = open(false)
    const wheel = new WheelEvent('wheel', { deltaY: -1, clientX: 0, clientY: 100 })
    canvas.dispatchEvent(wheel)
    // One notch adds 5 hundredths, and 800 * 0.55 = 440. The corner stays because the mouse is
    // right on it.
    expect(shown()).toEqual([0, 100, 440])
    for (const [type, clientX] of Object.entries({ mousedown: 100, mousemove: 100 }))
      canvas.dispatchEvent(new MouseEvent(type, { clientX }))
    canvas.dispatchEvent(new MouseEvent('mousemove', { clientX: 80 }))
    // The first `mousemove` sets the point to measure from, the second moves by 80 - 100 = -20.
    // Without a `mouseup` nothing is centred again, so y is still 100.
    expect(shown()).toEqual([-20, 100, 440])
    scope.$destroy()
    canvas.dispatchEvent(wheel)
    // No timer may be left: a drawing loop that went on would always have its next frame waiting.
    expect([shown(), vi.getTimerCount()]).toEqual([[-20, 100, 440], 0])
  })
})
