import { asyncScheduler, defer, fromEvent, share, throttleTime } from 'rxjs'

/** Some web views do not know their own size while they start. */
const measure = (side: 'Width' | 'Height') =>
  window[`inner${side}`] ||
  document.documentElement[`client${side}`] ||
  document.body[`client${side}`]

export const getWindowWidth = () => measure('Width')
export const getWindowHeight = () => measure('Height')

/** Every change of the window's size; all who follow it share one listener. */
export const windowResizes$ = defer(() => fromEvent(window, 'resize', { passive: true })).pipe(
  share(),
)

/** Lets only the last value of each window of time through, when it closes. */
export const throttleLast = <Value>(milliseconds: number) =>
  throttleTime<Value>(milliseconds, asyncScheduler, { leading: false, trailing: true })

export const FRAME = 1000 / 30
