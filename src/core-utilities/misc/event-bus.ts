import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'

export interface BusEvent {
  name: string
}

type Handler<Payload> = (event: BusEvent, payload: Payload) => void

export interface EventBus {
  /** Gives a function that ends the listening; so does the end of the scope, when one is given. */
  on<Payload = unknown>(
    name: string,
    handler: Handler<Payload>,
    scope?: angular.IScope | null,
  ): () => void
  broadcast(name: string, payload?: unknown): void
}

declare module '~/platform/services' {
  interface Services {
    EventBus: EventBus
  }
}

/** Carries the app-wide events of the legacy layer. A handler that fails does not hold up others. */
export const buildEventBus = injectable(['$exceptionHandler'], ($exceptionHandler): EventBus => {
  const handlers = new Map<string, Set<Handler<never>>>()
  return {
    on(name, handler, scope) {
      // Wrapped, so that the same function may listen twice.
      const listener: Handler<never> = (event, payload) => handler(event, payload)
      const listeners = handlers.get(name) ?? new Set()
      handlers.set(name, listeners.add(listener))
      const off = () => {
        listeners.delete(listener)
      }
      scope?.$on(VIEW_EVENTS.SCOPE_DESTROY, off)
      return off
    },
    broadcast(name, payload) {
      for (const handler of [...(handlers.get(name) ?? [])])
        try {
          handler({ name }, payload as never)
        } catch (error) {
          $exceptionHandler(error, `EventBus: a handler of "${name}" failed`)
        }
    },
  }
})
