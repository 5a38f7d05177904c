import type angular from 'angular'
import type { ModelController } from '~/core-components/entry/inputs/decimal-number'
import { convertFromMinutes, convertToMinutes } from './time-utils'

/**
 * `<input decimal-number ng-model="minutes" duration-formatter="{{unit}}" max="…">` shows minutes in
 * another unit and stores what is typed as minutes, `max` of them at most.
 */
export const durationFormatter = (): angular.IDirective => ({
  restrict: 'A',
  require: 'ngModel',
  link(scope, _element, attributes, controller) {
    const model = controller as ModelController
    const convert = (value: unknown, to: typeof convertToMinutes) =>
      Number.isFinite(value) ? to(value as number, attributes.durationFormatter) : value

    model.$formatters.push((minutes) => convert(minutes, convertFromMinutes))
    model.$parsers.push((typed) => {
      const minutes = convert(typed, convertToMinutes)
      const max = Number.parseFloat(attributes.max)
      if (!Number.isFinite(minutes) || !((minutes as number) > max)) return minutes
      scope.$evalAsync(() => model.$processModelValue())
      return max
    })
    attributes.$observe('durationFormatter', () => model.$processModelValue())
  },
})
