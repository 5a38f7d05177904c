/*
 * Builds two attribute directives that watch the expression in `ng-model` and count from the last
 * number to the new one. They share `buildDirective` and differ in grouping and in how `write`
 * puts the text on the element. Each change stops the count before it, then waits for the counting
 * library to load.
 */
import type angular from 'angular'
import { loadCountUp } from '~/platform/count-up'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

interface CountUpLook {
  useGrouping: boolean
  decimal: string
  write(text: string, element: JQLite, attributes: angular.IAttributes): void
}

/**
 * A missing attribute parses to NaN, which fails either check, so `??` brings the default. A
 * duration of 0 becomes 2, while 0 decimals stay 0.
 */
const readNumber = (text: string | undefined, isValid: (value: number) => boolean) => {
  const value = Number.parseFloat(text ?? '')
  return isValid(value) ? value : undefined
}

const buildDirective =
  ({ useGrouping, decimal, write }: CountUpLook) =>
  (): angular.IDirective => ({
    restrict: 'A',
    require: 'ngModel',
    link(scope, element, attributes) {
      const { ngModel, cuDecimals, cuDuration, cuSeparator, cuDecimal } = attributes
      const options = {
        decimalPlaces: readNumber(cuDecimals, (value) => value >= 0) ?? 0,
        duration: readNumber(cuDuration, (value) => value > 0) ?? 2,
        useGrouping,
        separator: cuSeparator ?? ',',
        decimal: cuDecimal ?? decimal,
      }
      const render = (_element: unknown, text: string) => write(text, element, attributes)
      let shown = 0
      let stop = () => {}
      scope.$watch(ngModel, async (end?: number) => {
        stop()
        const start = shown
        // The target is kept at once, so after 5 a change to 8 counts from 5, even where the first
        // count was cut short.
        shown = end || 0
        if (!end) {
          if (end === 0) render(null, '0')
          return
        }
        let isCurrent = true
        stop = () => {
          isCurrent = false
        }
        const CountUp = await loadCountUp()
        // A newer number or the end of the scope may have come during the load.
        if (!isCurrent) return
        const settings = { ...options, startVal: start, plugin: { render } }
        const counter = new CountUp(element[0] as HTMLElement, end, settings)
        stop = () => counter.onDestroy()
        counter.start()
      })
      scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => stop())
    },
  })

/** `<span count-up ng-model="vm.total">` counts to each new number. */
export const countUp = buildDirective({
  useGrouping: true,
  decimal: '.',
  write(text, element) {
    element.text(text)
  },
})

/** The same for the length of a bar, in percent. */
export const countUpBar = buildDirective({
  useGrouping: false,
  decimal: '.',
  write(text, element, { cuDirection }) {
    element.attr('style', `${cuDirection === 'height' ? 'height' : 'width'}: ${text}%;`)
  },
})
