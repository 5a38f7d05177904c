import type angular from 'angular'
import type { DomainInstance } from '~/domain/entities'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

type Watched = Pick<DomainInstance, '$on' | '$off'> & { isDeleting?: unknown }

declare module '~/platform/services' {
  interface Services {
    childModelDeletedManager: ChildModelDeletedManager
  }
}

/** Tells a screen once that the record it shows is being deleted. */
export class ChildModelDeletedManager {
  /** Gives a function that ends the watch; so does the end of the scope. */
  watchModel(instance: Watched, callback: () => void, scope: angular.IScope) {
    const check = () => {
      if (instance.isDeleting !== true) return
      stop()
      callback()
    }
    const stop = () => instance.$off('update', check)
    instance.$on('update', check)
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, stop)
    return stop
  }
}
