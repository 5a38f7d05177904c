import { EMPTY, interval, startWith, switchMap } from 'rxjs'
import { isPhoneBuild } from './build-target'
import { inView$ } from './page-life'
import { keepThroughWipes } from './storage/device-wipe'
import { storage } from './storage/storage'

const AHEAD = 'clock-ahead'
keepThroughWipes(AHEAD)

/** In ms. Nobody knows the server's time better: its answer is on its way for a while. */
export const INEXACT = 5000

/** By how many ms the clock of this device is ahead: it may have been set by hand, and be hours off. */
let ahead = storage.get<number>(AHEAD) ?? 0

const setAhead = (difference: number) => {
  ahead = Math.round(difference)
  storage.set(AHEAD, ahead)
}

/** Against a clock that nobody can set. It may stand still while a device sleeps. */
const readLead = () => Date.now() - performance.now()

/** Absent until somebody watches the clock. */
let lead: number | undefined
let wasInView = false
let isInDoubt = false

function followClock() {
  const jump = lead === undefined ? 0 : readLead() - lead
  if (lead === undefined || Math.abs(jump) < INEXACT) return
  lead += jump
  // A phone does not sleep in its member's hands; a closed laptop may not even hide its pages.
  if (jump < 0 || (wasInView && isPhoneBuild())) setAhead(ahead + jump)
  // In any case: it may have slept before its page heard of that, or been set as well.
  isInDoubt = true
}

/** The server's time, in ms, at a moment of this device. */
export function toServerTime(moment: number) {
  followClock()
  return moment - ahead
}

export const serverNow = () => toServerTime(Date.now())

/** Takes the server's time from an answer that has just come. */
export function learnServerTime(moment: number) {
  if (Math.abs(serverNow() - moment) >= INEXACT) setAhead(Date.now() - moment)
}

/** Notices when the clock is set, or the device has slept: the server is to be asked then. */
export function watchClock(askServer: () => void) {
  lead = readLead()
  return inView$
    .pipe(
      switchMap((isInView) => {
        followClock()
        wasInView = isInView
        return isInView ? interval(1000).pipe(startWith(0)) : EMPTY
      }),
    )
    .subscribe(() => {
      followClock()
      if (isInDoubt) askServer()
      isInDoubt = false
    })
}
