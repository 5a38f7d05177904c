/*
 * Connects an observable array's `addListener` and `removeListener` to the shared listener base
 * class, which is handed a subscribe function that returns its own undo.
 */
import { AbstractEventListener, type ListenerOptions } from './event-listener'
import {
  ARRAY_EVENTS,
  type ArrayCallback,
  type ArrayEvent,
  type ArrayEvents,
  type ObservableArray,
} from './observable-array'

/** One subscription to an observable array. */
export class ObservableArrayListener<Item, Event extends ArrayEvent> extends AbstractEventListener<
  ArrayEvents<Item>[Event],
  ObservableArray<Item>
> {
  static readonly EVENT_TYPES = ARRAY_EVENTS

  constructor(
    reference: ObservableArray<Item>,
    eventType: Event,
    callback: ArrayCallback<Item, Event>,
    context?: unknown,
    { id, start }: ListenerOptions = {},
  ) {
    // Duck typing: an object with an `addListener` method passes.
    if (typeof reference?.addListener !== 'function')
      throw new Error('ObservableArrayListener: reference must be a valid ObservableArray!')
    super({
      id,
      start,
      className: 'ObservableArrayListener',
      reference,
      eventType,
      callback,
      context,
      subscribe: (receive) => {
        // For `element_added` this calls `receive` with each present element before it returns.
        reference.addListener(eventType, receive)
        return () => reference.removeListener(eventType, receive)
      },
    })
  }
}
