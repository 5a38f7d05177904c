import angular from 'angular'
import { addWorkPlace } from '~/core-utilities/begun-work'

/**
 * Every input of the legacy layer tells whether something was entered that differs from what was there.
 * A search is no work, nor is what applies at once: an element around such inputs says `applies-at-once`.
 */
export const ngModel = (): angular.IDirective => ({
  restrict: 'A',
  require: 'ngModel',
  link(_scope, element, { type }, controller) {
    if (type === 'search') return
    const model = controller as angular.INgModelController
    let former: unknown
    // They run from the last to the first, and only for what was not entered here.
    model.$formatters.unshift((shown: unknown) => {
      former = shown
      return shown
    })
    const isBegun = () =>
      model.$dirty &&
      !angular.equals(model.$viewValue ?? '', former ?? '') &&
      !element[0]?.closest('[applies-at-once]')
    element.on('$destroy', addWorkPlace(isBegun))
  },
})
