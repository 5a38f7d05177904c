import type { Point } from './picture-place'

/** What fingers or a mouse do on a canvas, in pixels from its upper left corner. */
export interface CanvasInput {
  press(at: Point): void
  move(to: Point): void
  /** Two fingers, and how far they are apart */
  pinch(spread: number, middle: Point): void
  /** Without a point when several fingers took part: they tap nothing */
  lift(from: Point | undefined, isLast: boolean): void
  turnWheel(notches: number, at: Point): void
}

const buildReader =
  (canvas: HTMLCanvasElement) =>
  ({ clientX, clientY }: { clientX: number; clientY: number }): Point => {
    const { left, top } = canvas.getBoundingClientRect()
    return { x: clientX - left, y: clientY - top }
  }

const buildListener =
  (canvas: HTMLCanvasElement, signal: AbortSignal) =>
  <Name extends keyof HTMLElementEventMap>(
    name: Name,
    handle: (event: HTMLElementEventMap[Name]) => void,
  ) =>
    canvas.addEventListener(name, handle, { signal, passive: false })

export function listenToTouches(
  canvas: HTMLCanvasElement,
  signal: AbortSignal,
  input: CanvasInput,
) {
  const listen = buildListener(canvas, signal)
  const toPoint = buildReader(canvas)
  let hasCompany = false
  listen('touchstart', ({ targetTouches: [first, second] }) => {
    // A finger that comes alone begins anew, also when the browser has cancelled the touch before.
    hasCompany = Boolean(second)
    if (first) input.press(toPoint(first))
  })
  listen('touchmove', (event) => {
    event.preventDefault()
    const [first, second, third] = Array.from(event.targetTouches, toPoint)
    if (!first || third) return
    if (!second) return input.move(first)
    const middle = { x: (first.x + second.x) / 2, y: (first.y + second.y) / 2 }
    input.pinch(Math.hypot(first.x - second.x, first.y - second.y), middle)
  })
  listen('touchend', (event) => {
    // Else the browser would repeat the touch as a click of the mouse.
    event.preventDefault()
    const [point] = Array.from(event.changedTouches, toPoint)
    input.lift(hasCompany ? undefined : point, !event.targetTouches.length)
  })
}

export function listenToMouse(canvas: HTMLCanvasElement, signal: AbortSignal, input: CanvasInput) {
  const listen = buildListener(canvas, signal)
  const toPoint = buildReader(canvas)
  let isHeld = false
  listen('mousedown', (event) => {
    isHeld = true
    input.press(toPoint(event))
  })
  listen('mousemove', (event) => {
    if (isHeld) input.move(toPoint(event))
  })
  listen('mouseup', (event) => {
    if (!isHeld) return
    isHeld = false
    input.lift(toPoint(event), true)
  })
  listen('wheel', (event) => {
    event.preventDefault()
    input.turnWheel(Math.sign(event.deltaY), toPoint(event))
  })
}
