import { Observable, Subscription, timer } from 'rxjs'

/**
 * Lets the first value of a burst through at once, and the last one when the window closes. The
 * window opens before the value goes on, so that what it sets off at once falls into the window:
 * `throttleTime` would let that through too, round and round.
 */
export const throttleEnds =
  <Value>(milliseconds: number) =>
  (source$: Observable<Value>) =>
    new Observable<Value>((subscriber) => {
      const running = new Subscription()
      let isOpen = false
      let isOver = false
      let held: { value: Value } | null = null

      const pass = (value: Value) => {
        isOpen = true
        running.add(timer(milliseconds).subscribe(close))
        subscriber.next(value)
      }
      const close = () => {
        const last = held
        isOpen = false
        held = null
        if (last) pass(last.value)
        if (isOver) subscriber.complete()
      }

      running.add(
        source$.subscribe({
          next: (value) => {
            if (isOpen) held = { value }
            else pass(value)
          },
          error: (err) => subscriber.error(err),
          complete: () => {
            isOver = true
            if (!held) subscriber.complete()
          },
        }),
      )
      return running
    })
