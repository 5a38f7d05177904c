import type { Transition, TransitionService } from '@uirouter/angularjs'
import type angular from 'angular'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { buildInjector } from '~/core-utilities/injector'
import { areDeviceWritesStopped } from '~/core-utilities/storage'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

const MESSAGE =
  'If you leave this page you are going to lose all unsaved changes, are you sure you want to leave?'

const services: { $transitions?: TransitionService } = {}

export const injectBindToExit = buildInjector(services, ['$transitions'])

const guards = new Set<() => boolean>()

/** Of the page on show. `mayLeave` asks about its dialogs, too. */
export const mayLeavePage = () => [...guards].every((mayLeave) => mayLeave())

/** The router's options for a change of page about which its member was asked before. */
export const AGREED = { custom: { isAgreed: true } }

/** A page that is kept while another one shows has been left already. */
const isLeft = (scope: angular.IScope | null): boolean =>
  scope !== null && (scope.$isSuspended() || isLeft(scope.$parent))

/**
 * Asks before the user leaves a screen with unsaved changes, by the router or by the browser. Gives the
 * question, for a screen that puts something else in their place.
 */
export function bindToExit(scope: angular.IScope, isDirty: () => boolean, onExit?: () => void) {
  // After a logout nothing can be saved any more, and the page has to go.
  const isAtRisk = () => !areDeviceWritesStopped() && !isLeft(scope) && isDirty()
  const mayLeave = () => {
    if (isLeft(scope)) return true
    if (isAtRisk() && !window.confirm(MESSAGE)) return false
    onExit?.()
    return true
  }
  const endWorkPlace = addWorkPlace(isAtRisk)

  const onUnload = (event: BeforeUnloadEvent) => {
    if (!isAtRisk()) return undefined
    event.preventDefault()
    event.returnValue = MESSAGE
    return MESSAGE
  }
  window.addEventListener('beforeunload', onUnload)

  let answered: Transition | undefined
  const guard = (transition: Transition) => {
    // A redirected change was agreed to before it was redirected.
    const isAgreed = transition.redirectedFrom() || transition.options().custom?.isAgreed
    if (isAgreed || transition === answered) return undefined
    if (isAtRisk()) answered = transition
    return mayLeave() ? undefined : false
  }
  const endings = [
    services.$transitions?.onStart({}, guard),
    // Something may have been begun while the next page was on its way.
    services.$transitions?.onFinish({}, (it) => (isAtRisk() ? guard(it) : undefined), {
      priority: -1,
    }),
  ]
  guards.add(mayLeave)

  scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
    endWorkPlace()
    window.removeEventListener('beforeunload', onUnload)
    for (const end of endings) end?.()
    guards.delete(mayLeave)
  })
  return mayLeave
}
