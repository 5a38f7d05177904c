import { asyncScheduler, throttleTime } from 'rxjs'

/** Lets the first value of a burst through at once, and the last one when the window closes. */
export const throttleEnds = <Value>(milliseconds: number) =>
  throttleTime<Value>(milliseconds, asyncScheduler, { leading: true, trailing: true })
