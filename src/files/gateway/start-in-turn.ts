import { Observable } from 'rxjs'
import { inTurn } from '~/domain/realtime/in-turn'

/** Beginning a request takes the browser some time: of many at once, the page draws in between. */
export const startInTurn = <Value>(request$: Observable<Value>) =>
  new Observable<Value>((subscriber) =>
    inTurn(() => {
      const subscription = request$.subscribe(subscriber)
      return () => subscription.unsubscribe()
    }),
  )
