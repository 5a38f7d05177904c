import {
  from,
  type MonoTypeOperatorFunction,
  map,
  Observable,
  sampleTime,
  share,
  startWith,
  switchMap,
  throttleTime,
} from 'rxjs'
import type { DatabaseEvent } from '~/platform/realtime-database'
import type { LiveObject } from './types'

export interface ObjectStreamConfig {
  onValue?: boolean
  onChildAdded?: boolean
  /** From the start; changes are followed in any case once the object has loaded. */
  onChildChanged?: boolean
  onChildRemoved?: boolean
  /** Milliseconds between two emissions; 0 for none. */
  throttle?: number
  /** Emits the event's first argument in place of the object. */
  emitElement?: boolean
  /** Destroys the object when the last subscriber leaves. */
  destroySource?: boolean
  /** Holds each emission until the children that it shows have loaded. */
  loadItems?: boolean
}

const DEFAULTS = { onValue: true, throttle: 1000 }

/** Each window closes the batch gathered before it, and emits that batch's last element or null. */
const lastOfBatch =
  (throttle: number): MonoTypeOperatorFunction<unknown> =>
  (source$) =>
    new Observable((subscriber) => {
      let last: unknown = null
      const subscription = source$.pipe(throttleTime(throttle)).subscribe(() => {
        subscriber.next(last)
        last = null
      })
      subscription.add(
        source$.subscribe((element) => {
          last = element
        }),
      )
      return subscription
    })

const whenItemsLoaded: MonoTypeOperatorFunction<unknown> = (source$) =>
  source$.pipe(
    switchMap((value) => {
      const items = Object.values(value ?? {}) as { $loaded?(): PromiseLike<unknown> }[]
      return from(Promise.allSettled(items.map((item) => item?.$loaded?.()))).pipe(map(() => value))
    }),
  )

const buildSource = (object: LiveObject, config: ObjectStreamConfig) =>
  new Observable<unknown>((subscriber) => {
    const emit = (...[first]: unknown[]) => subscriber.next(config.emitElement ? first : object)
    const follow = (event: DatabaseEvent) => {
      object.$on(event, emit)
      subscriber.add(() => object.$off(event, emit))
    }
    if (config.onValue) follow('value')
    if (config.onChildAdded) follow('child_added')
    if (config.onChildChanged) follow('child_changed')
    else
      object.$loaded().then(() => {
        if (!subscriber.closed) follow('child_changed')
      })
    if (config.onChildRemoved) follow('child_removed')
    return () => {
      if (config.destroySource) object.$destroy()
    }
  })

export function toObservable<Child>(object: LiveObject<Child>, given?: ObjectStreamConfig) {
  const config = { ...DEFAULTS, ...given }
  const { throttle, emitElement, loadItems } = config
  let stream$ = buildSource(object, config).pipe(share())
  if (!emitElement) stream$ = stream$.pipe(startWith(object))
  if (throttle) stream$ = stream$.pipe(emitElement ? lastOfBatch(throttle) : sampleTime(throttle))
  return (loadItems ? stream$.pipe(whenItemsLoaded) : stream$) as Observable<LiveObject<Child>>
}
