/*
 * Makes a database location a source for the pausable listener of the base class, which decides
 * when to subscribe and when to stop. A subscription passes through `keepSubscribed`, which can
 * repeat it, and `inTurn`, which can put off its beginning. Snapshots go to the base class,
 * refusals to the cancel callback.
 */
import {
  DATABASE_EVENTS,
  type DatabaseEvent,
  DatabaseReference,
  type DatabaseSnapshot,
} from '~/platform/realtime-database'
import { AbstractEventListener, type ListenerOptions } from './event-listener'
import { inTurn } from './in-turn'
import { keepSubscribed } from './keep-subscribed'

interface FirebaseListenerOptions extends ListenerOptions {
  /** Subscribes again when the database refuses the read, for as long as the listener is active. */
  retry?: boolean
}

/** One subscription to the events of a database location. */
export class FirebaseListener extends AbstractEventListener<[DatabaseSnapshot], DatabaseReference> {
  static readonly EVENT_TYPES = DATABASE_EVENTS

  constructor(
    reference: DatabaseReference,
    eventType: DatabaseEvent,
    callback: (snapshot: DatabaseSnapshot) => void,
    cancelCallback?: ((error: Error) => void) | null,
    context?: unknown,
    { retry, ...options }: FirebaseListenerOptions = {},
  ) {
    if (!(reference instanceof DatabaseReference))
      throw new Error('FirebaseListener: reference must be a valid Firebase reference!')
    if (cancelCallback && typeof cancelCallback !== 'function')
      throw new Error('FirebaseListener: cancelCallback must be a function or nothing!')
    super({
      ...options,
      className: 'FirebaseListener',
      reference,
      eventType,
      callback,
      context,
      subscribe: (receive) =>
        keepSubscribed(({ succeed, refuse }) =>
          inTurn(() =>
            reference.on(
              eventType,
              (snapshot) => {
                // Sets the count of failures back, so that the first retry after a later refusal
                // has no delay.
                succeed()
                receive(snapshot)
              },
              (error) => {
                // Told before the retry: a callback that pauses or ends the listener closes the
                // subscription, and `refuse` then does nothing.
                cancelCallback?.call(context, error)
                if (retry) refuse()
              },
            ),
          ),
        ),
      // Null, 0, false and an empty text are no value here, so `bindOnce` waits on.
      hasValue: (snapshot) => Boolean(snapshot.val()),
    })
  }
}
