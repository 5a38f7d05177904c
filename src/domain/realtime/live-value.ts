import type angular from 'angular'
import { map, ReplaySubject, type Subscription, takeUntil } from 'rxjs'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { DatabaseReference } from '~/platform/realtime-database'
import { digestSoon } from './digest-soon'

/** One plain value of the database, such as a count, for legacy screens. It lives until `$destroy`. */
export class LiveValue {
  /** Null also until the first answer. */
  $value: unknown = null
  readonly #value$ = new ReplaySubject<unknown>(1)
  readonly #watching: Subscription

  constructor(reference: DatabaseReference) {
    this.#value$.subscribe((value) => {
      this.$value = value
    })
    this.#watching = reference
      .observe('value')
      .pipe(map((snapshot): unknown => snapshot.val()))
      .subscribe(this.#value$)
  }

  /** Keeps a property of the scope at the value; resolves when it is there for the first time. */
  $bindTo(scope: angular.IScope, name: string) {
    return new Promise<void>((resolve, reject) => {
      this.#value$.pipe(takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY))).subscribe({
        next: (value) =>
          digestSoon(scope, () => {
            Object.assign(scope, { [name]: value })
            resolve()
          }),
        error: reject,
      })
    })
  }

  $destroy() {
    this.#watching.unsubscribe()
    this.#value$.complete()
  }
}
