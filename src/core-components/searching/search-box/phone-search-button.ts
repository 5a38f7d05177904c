/*
 * Decorates the `filterInput` directive so that each linked box also listens for the phone's
 * search button. On a press, a box that shows is expanded first and focused afterwards. The
 * listener sits on the document and goes with the box's scope.
 */
import angular from 'angular'
import { focusSearchField, isShown } from '~/core-components/searching/search-fields'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { PHONE_EVENTS } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import type { SearchBoxController } from './search-box-controller'

type Link = (scope: angular.IScope, element: JQLite, ...others: unknown[]) => void

/** Lets the phone's search button put the focus into every search box that shows. */
const focusOnSearchButton = (
  $delegate: [angular.IDirective],
  $timeout: Services['$timeout'],
  $log: Services['$log'],
) => {
  // Angular keeps the directives of one name as an array, under that name with `Directive` added.
  const [filterInput] = $delegate
  const linkBox = filterInput.link as Link
  const link: Link = (scope, element, ...others) => {
    linkBox(scope, element, ...others)
    // Without a field there is nothing to focus, so no listener is added.
    if (!element.find('input').length)
      return $log.warn('filterInputDirective: could not find filter input element!')
    const { searchBox } = scope as angular.IScope & { searchBox: SearchBoxController }
    const box = element[0] as Element
    const onSearchButton = () => {
      if (!isShown(box)) return
      // The field of a collapsed box takes no focus.
      scope.$apply(() => {
        searchBox.collapse = false
      })
      // Runs after the digest that expands the box; `false` spares a second digest, as focusing
      // changes no model.
      $timeout(() => focusSearchField(box), 0, false)
    }
    document.addEventListener(PHONE_EVENTS.SEARCH_BUTTON, onSearchButton)
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () =>
      document.removeEventListener(PHONE_EVENTS.SEARCH_BUTTON, onSearchButton),
    )
  }
  // Angular has already built `compile` from the old `link` by now, so replacing `link` alone
  // would have no effect.
  filterInput.compile = () => link as angular.IDirectiveLinkFn
  return $delegate
}

const filterInputDirectiveDecorator = ($provide: angular.auto.IProvideService) => {
  $provide.decorator('filterInputDirective', ['$delegate', '$timeout', '$log', focusOnSearchButton])
}
filterInputDirectiveDecorator.$inject = ['$provide']

export const phoneSearchButtonModule = angular
  .module('app.core-utilities-implementation.filters', ['app.core-utilities.filters'])
  .config(filterInputDirectiveDecorator).name
