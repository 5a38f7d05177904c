import type { Observable } from 'rxjs'

/** What a stream that starts with its current value holds now. */
export function currentOf<Value>(value$: Observable<Value>) {
  let current!: Value
  value$
    .subscribe((value) => {
      current = value
    })
    .unsubscribe()
  return current
}
