import { Observable, shareReplay, startWith } from 'rxjs'
import type { Emitter } from '~/domain/realtime'

/** Tells screens when the database has brought a newer record. */
export abstract class UpdateSource {
  declare readonly $class: { readonly $name: string }
  declare readonly $$listeners: Emitter<{ update: [instance: unknown] }>
  declare __$$observe: Observable<this> | null

  /** Gives the callback, with which `$off` ends the registration. */
  $on(event: 'update', callback: (instance: this) => void, context: unknown = null): () => void {
    this.checkEvent('$on', event)
    return this.$$listeners.on(event, callback as () => void, context) as () => void
  }

  /** Without a callback every registration goes. */
  $off(event: 'update', callback?: (instance: this) => void) {
    this.checkEvent('$off', event)
    this.$$listeners.off(event, callback as () => void)
  }

  $$notify(event: 'update', instance: unknown) {
    this.$$listeners.emit(event, instance)
  }

  /** The instance at once and again after each update. */
  $observe(eventType = 'update' as const): Observable<this> {
    this.__$$observe ??= new Observable<this>((subscriber) => {
      const listener = this.$on(eventType, () => subscriber.next(this))
      return () => {
        this.__$$observe = null
        this.$off(eventType, listener)
      }
    }).pipe(shareReplay({ bufferSize: 1, refCount: true }), startWith(this))
    return this.__$$observe
  }

  private checkEvent(operation: string, event: string) {
    if (event !== 'update')
      throw new Error(`${this.$class.$name}.${operation} called with invalid event type ${event}`)
  }
}
