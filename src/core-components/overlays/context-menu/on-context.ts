/*
 * Binds an Angular expression to the `contextmenu` and `HOLD` events of its element, from linking
 * until the scope is destroyed.
 */
import type angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable } from '~/platform/services'
import { HOLD, watchHolds } from './hold-gesture'

const EVENTS = ['contextmenu', HOLD]
const NOT_PARSED = 'onContext failed to parse method to call. Expected function as attribute. '

/** `on-context="vm.showOptions($event, item)"` runs on a right click and on a long press. */
export const onContext = injectable(
  ['$parse'],
  ($parse): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      let run: angular.ICompiledExpression
      try {
        run = $parse(attributes.onContext)
      } catch {
        // `$parse` throws on a malformed expression; the element then gets no listeners, and the
        // rest of the page still links.
        console.warn(NOT_PARSED, element)
        return
      }
      const host = element[0] as HTMLElement
      const listener = (event: Event) => {
        event.preventDefault()
        // Otherwise an `on-context` on an enclosing element would run as well.
        event.stopPropagation()
        // DOM events come outside a digest, so without `$apply` changes would not show.
        scope.$apply(() => run(scope, { $event: event }))
      }
      watchHolds()
      for (const name of EVENTS) host.addEventListener(name, listener)
      scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
        for (const name of EVENTS) host.removeEventListener(name, listener)
      })
    },
  }),
)
