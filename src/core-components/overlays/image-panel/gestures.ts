import type { Point } from './picture-place'

export const GESTURES = [
  'tap',
  'dbltap',
  'longpress',
  'swipeup',
  'swipedown',
  'swipeleft',
  'swiperight',
] as const

export type Gesture = (typeof GESTURES)[number]

const SWIPE_SPEED_THRESHOLD = 1.5
const TAP_DURATION_THRESHOLD = 300
const DBLTAP_DURATION_THRESHOLD = 300
const LONGPRESS_DURATION_THRESHOLD = 600
const TAP_DISTANCE_THRESHOLD = 4

/** One touch from down to up; distances in px, times in ms. */
interface Touched {
  duration: number
  /** From the start of the touch before to the end of this one */
  sinceLastStart: number
  /** The way that the finger went, there and back */
  travel: Point
  /** From where it came down to where it went up */
  moved: Point
}

export function readGesture({
  duration,
  sinceLastStart,
  travel,
  moved,
}: Touched): Gesture | undefined {
  if (Math.max(travel.x, travel.y) < TAP_DISTANCE_THRESHOLD) {
    if (sinceLastStart < DBLTAP_DURATION_THRESHOLD) return 'dbltap'
    if (duration < TAP_DURATION_THRESHOLD) return 'tap'
    return duration > LONGPRESS_DURATION_THRESHOLD ? 'longpress' : undefined
  }
  const [right, down] = [Math.abs(moved.x), Math.abs(moved.y)]
  if (Math.max(right, down) / duration <= SWIPE_SPEED_THRESHOLD) return undefined
  if (right > down) return moved.x > 0 ? 'swiperight' : 'swipeleft'
  return moved.y > 0 ? 'swipedown' : 'swipeup'
}
