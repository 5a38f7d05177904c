import type angular from 'angular'

/** On a repeated element, runs once the last one is there. */
export const onRepeatRendered = (): angular.IDirective<angular.IScope & { $last?: boolean }> => ({
  restrict: 'A',
  link(scope, _element, attributes) {
    if (scope.$last) scope.$eval(attributes.onRepeatRendered)
  },
})
