import type angular from 'angular'
import { injectable } from '~/platform/services'

/** `ng-apply-focus="line.isNew"` takes the focus whenever the expression becomes true. */
export const ngApplyFocus = injectable(
  ['$timeout'],
  ($timeout): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      scope.$watch(attributes.ngApplyFocus, (isWanted) => {
        if (isWanted === true) $timeout(() => element[0]?.focus(), 1)
      })
    },
  }),
)
