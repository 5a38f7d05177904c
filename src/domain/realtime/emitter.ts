export interface Registration<Args extends unknown[]> {
  callback: (...args: Args) => void
  context: unknown
}

type EventTable = Record<string, unknown[]>

/**
 * Calls callbacks in the order of their registration. Each event goes to those registered when it
 * began: one that leaves during the event is still called, one that joins waits for the next.
 */
export class Emitter<Events extends { [Event in keyof Events]: unknown[] } = EventTable> {
  private readonly registrations: { [Event in keyof Events]?: Registration<Events[Event]>[] } = {}

  on<Event extends keyof Events>(
    event: Event,
    callback: (...args: Events[Event]) => void,
    context: unknown = null,
  ) {
    this.registrations[event] = [...this.list(event), { callback, context }]
    return callback
  }

  /** Without a callback every registration of the event goes. */
  off<Event extends keyof Events>(event: Event, callback?: (...args: Events[Event]) => void) {
    this.registrations[event] = callback
      ? this.list(event).filter((registration) => registration.callback !== callback)
      : []
  }

  emit<Event extends keyof Events>(event: Event, ...args: Events[Event]) {
    for (const { callback, context } of this.list(event)) callback.apply(context, args)
  }

  list<Event extends keyof Events>(event: Event): readonly Registration<Events[Event]>[] {
    return this.registrations[event] ?? []
  }
}
