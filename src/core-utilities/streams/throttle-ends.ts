import { Observable, Subscription, timer } from 'rxjs'

/**
 * Lets the first value of a burst through at once, and the last one when the window closes. The
 * window opens before the value goes on, so that what it sets off at once falls into the window:
 * `throttleTime` would let that through too, round and round.
 * A value that differs from the last one in an urgent way never waits.
 */
export const throttleEnds =
  <Value>(milliseconds: number, isUrgent: (last: Value, value: Value) => boolean = () => false) =>
  (source$: Observable<Value>) =>
    new Observable<Value>((subscriber) => {
      let window: Subscription | null = null
      let passed: { value: Value } | null = null
      let held: { value: Value } | null = null
      let isOver = false

      const pass = (value: Value) => {
        passed = { value }
        held = null
        window?.unsubscribe()
        window = timer(milliseconds).subscribe(close)
        subscriber.next(value)
      }
      const close = () => {
        window = null
        if (held) pass(held.value)
        if (isOver) subscriber.complete()
      }

      const source = source$.subscribe({
        next: (value) => {
          if (window && passed && !isUrgent(passed.value, value)) held = { value }
          else pass(value)
        },
        error: (err) => subscriber.error(err),
        complete: () => {
          isOver = true
          if (!held) subscriber.complete()
        },
      })
      return new Subscription(() => {
        source.unsubscribe()
        window?.unsubscribe()
      })
    })
