import { Observable, type Subscriber } from 'rxjs'

/** So many requests go out with each frame: a screen full of them at once would hold it up. */
const TURNS = 2
const FRAME = 16

const waiting = new Set<Subscriber<void>>()
let left = TURNS

function giveTurns() {
  for (const next of waiting) {
    if (left === 0) return
    if (left === TURNS) setTimeout(renew, FRAME)
    left -= 1
    waiting.delete(next)
    next.next()
    next.complete()
  }
}

function renew() {
  left = TURNS
  giveTurns()
}

/** Emits once a picture may be asked for. Whoever has left by then, as while scrolling by, asks for none. */
export const pictureTurn$ = new Observable<void>((subscriber) => {
  waiting.add(subscriber)
  giveTurns()
  return () => waiting.delete(subscriber)
})
