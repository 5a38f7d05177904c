import type angular from 'angular'
import { addWorkPlace } from '~/core-utilities/begun-work'

/** Every input of the legacy layer tells whether something was entered. A search is no work. */
export const ngModel = (): angular.IDirective => ({
  restrict: 'A',
  require: 'ngModel',
  link(_scope, element, { type }, controller) {
    const model = controller as angular.INgModelController
    if (type !== 'search')
      element.on(
        '$destroy',
        addWorkPlace(() => model.$dirty),
      )
  },
})
