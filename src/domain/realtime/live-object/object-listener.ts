/*
 * Connects a live object's `$on` and `$off` to the shared listener base class, which is handed a
 * subscribe function that returns its own undo.
 */
import { AbstractEventListener, type ListenerOptions } from '~/domain/realtime/event-listener'
import { DATABASE_EVENTS } from '~/platform/realtime-database'
import type { LiveObject, ObjectCallback, ObjectEvents } from './types'

/** One subscription to the events of a live object. */
export class FirebaseObjectListener<
  Child,
  Event extends keyof ObjectEvents<Child>,
> extends AbstractEventListener<ObjectEvents<Child>[Event], LiveObject<Child>> {
  static readonly EVENT_TYPES = DATABASE_EVENTS

  constructor(
    reference: LiveObject<Child>,
    eventType: Event,
    callback: ObjectCallback<Child, Event>,
    context?: unknown,
    options?: ListenerOptions,
  ) {
    // The optional chaining lets a null reference end in this message too.
    if (typeof reference?.$on !== 'function' || typeof reference.$off !== 'function')
      throw new Error('FirebaseObjectListener: reference must be a valid FirebaseObject!')
    super({
      ...options,
      className: 'FirebaseObjectListener',
      reference,
      eventType,
      callback,
      context,
      subscribe: (receive) => {
        // `$on` replays, so `receive` may run before the undo function has been returned.
        reference.$on(eventType, receive)
        return () => reference.$off(eventType, receive)
      },
      // A first argument of null, 0, false or '' counts as no value.
      hasValue: (...args) => Boolean(args[0]),
    })
  }
}
