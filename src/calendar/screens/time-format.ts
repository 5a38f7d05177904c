/*
 * Changes how a date looks in an input: the directive adds a formatter to the input's model and no
 * parser, so what is typed takes its usual way.
 */
import type angular from 'angular'
import { injectable } from '~/platform/services'

/** `<input ng-model="vm.start" time-format="h:mm a">` shows a date in that form. */
export const timeFormat = injectable(
  ['$filter'],
  (
    $filter,
  ): angular.IDirective<
    angular.IScope,
    JQLite,
    angular.IAttributes,
    angular.INgModelController
  > => ({
    restrict: 'A',
    require: '^ngModel',
    link(_scope, _element, attributes, model) {
      const format: string | undefined = attributes.timeFormat
      // AngularJS runs formatters from last to first, so this one, put in front, runs last.
      // Without a format or a value nothing is changed.
      model?.$formatters.unshift((value) =>
        format && value ? $filter('date')(value, format) : value,
      )
    },
  }),
)
