/*
 * Recognises long presses on rows in iOS builds from their touch events. The start of a touch
 * records its place and sets a timer, moves add up the distance, and when the timer ends the
 * collected state decides whether the press was long. If so, the row's handler is called after a
 * second delay. The fields hold a single press, so a new touch replaces the former one.
 */
import type { ContextMenuPolyfill, LongPress } from '~/core-components/lists/rows/list-item'
import { isIosBuild } from '~/core-utilities/build-target'

export const LONGPRESS_DURATION_THRESHOLD = 600
/** In px, on each axis. */
export const TAP_DISTANCE_THRESHOLD = 4
/**
 * Counted from the detection, so a handler runs 600 + 300 = 900 ms after the touch began.
 */
const DELIVERY_DEBOUNCE = 300

const NO_TRAVEL = { x: 0, y: 0 }

/**
 * Finds the long presses on rows, where the web view reports none. One press is followed at a time,
 * whichever row it is on.
 */
export class ContextMenuPolyfillService implements ContextMenuPolyfill {
  static readonly SERVICE_NAME = 'contextMenuPolyfillService'

  private start = NO_TRAVEL
  private travelled = NO_TRAVEL
  private touchCount = 0
  private isPressed = false
  private isLong = false
  private detection?: ReturnType<typeof setTimeout>
  private delivery?: ReturnType<typeof setTimeout>

  usePolyfill() {
    return isIosBuild()
  }

  getHandlers() {
    if (!isIosBuild()) return undefined
    return {
      touchStartHandler: (press: LongPress) => this.begin(press),
      touchMoveHandler: (press: LongPress) => this.move(press),
      touchEndHandler: (press: LongPress) => this.end(press),
    }
  }

  private begin(press: LongPress) {
    const { touches } = press.event
    this.start = { x: touches[0]?.pageX ?? 0, y: touches[0]?.pageY ?? 0 }
    this.travelled = NO_TRAVEL
    this.touchCount = touches.length
    this.isPressed = true
    this.isLong = false
    clearTimeout(this.detection)
    this.detection = setTimeout(() => this.detect(press), LONGPRESS_DURATION_THRESHOLD)
  }

  private move({ event: { touches } }: LongPress) {
    const [touch] = Array.from(touches)
    // The count is written only here and at the start, so a press that has once had two fingers
    // stays refused even if one is lifted again.
    if (touches.length !== 1 || !touch) {
      this.touchCount = touches.length
      return
    }
    const { start, travelled } = this
    // Each move adds its distance from the start, not from the move before: two events at 2 px
    // make 4, which already reaches the threshold.
    this.travelled = {
      x: travelled.x + Math.abs(touch.pageX - start.x),
      y: travelled.y + Math.abs(touch.pageY - start.y),
    }
  }

  private end({ event }: LongPress) {
    // The detection timer keeps running after the finger is lifted, and then finds the press over.
    // A delivery already under way is not stopped by lifting.
    this.isPressed = false
    // A long press is no tap: neither the row nor the menu above it may take the click that follows.
    if (this.isLong) event.preventDefault()
  }

  private detect(press: LongPress) {
    const { isPressed, travelled, touchCount } = this
    const isStill = Math.max(travelled.x, travelled.y) < TAP_DISTANCE_THRESHOLD
    this.isLong = isPressed && isStill && touchCount === 1
    if (!this.isLong) return
    clearTimeout(this.delivery)
    this.delivery = setTimeout(() => deliver(press), DELIVERY_DEBOUNCE)
  }
}

function deliver({ event, bindParam, onContextMenu }: LongPress) {
  if (typeof onContextMenu !== 'function') return
  // Only undefined counts as nothing bound; null is handed on as a value.
  if (bindParam === undefined) onContextMenu(event)
  else onContextMenu(event, bindParam)
}
