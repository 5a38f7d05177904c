import type angular from 'angular'
import { injectable } from '~/platform/services'

/** `ng-apply-focus="line.isNew"` takes the focus whenever the expression becomes true. */
export const ngApplyFocus = injectable(
  ['$timeout'],
  ($timeout): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      let moving: angular.IPromise<unknown> | undefined
      scope.$watch(attributes.ngApplyFocus, (isWanted) => {
        // By then it may be wanted elsewhere.
        $timeout.cancel(moving)
        // An expression that follows the focus moves none: its member may go on meanwhile.
        if (isWanted === true && element[0] !== document.activeElement)
          moving = $timeout(() => element[0]?.focus(), 1)
      })
    },
  }),
)
