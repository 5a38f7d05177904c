import type angular from 'angular'
import { getNumberPad } from '~/core-components/entry/fields/number-pad'
import { readNumber } from '~/core-utilities/read-number'

export interface ModelController extends angular.INgModelController {
  /** Shows the model again. */
  $processModelValue(): void
}

/**
 * `<input decimal-number ng-model="answer.value">` takes a number with its decimals, behind a point or a
 * comma. A number input would drop the comma on its own: "53,4" would arrive as 534.
 */
export const decimalNumber = (): angular.IDirective => ({
  restrict: 'A',
  require: 'ngModel',
  // Others that change the value, such as to another unit, are given the number.
  priority: -1,
  link(_scope, element, attributes, controller) {
    const model = controller as ModelController
    const pad = getNumberPad({ isDecimal: true })
    if (pad) attributes.$set('inputmode', pad)
    let number: unknown
    model.$formatters.push((shown) => {
      number = shown
      return shown
    })
    model.$parsers.push((text: string) => {
      // A lone minus sign says nothing yet.
      number = text ? (readNumber(text) ?? number) : null
      return number
    })
    element.on('blur', () => model.$processModelValue())
  },
})
