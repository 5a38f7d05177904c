import type angular from 'angular'
import type { API } from 'nouislider'
import { buildSlider } from '~/core-components/entry/slider'
import type { ScaleResult } from '~/forms/fields/answer'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

export interface RangeOptions {
  floor?: number | null
  ceil?: number | null
  step?: number | null
  disabled: boolean
}

interface SliderScope extends angular.IScope {
  /** What the slider changes. */
  result?: ScaleResult | null
  options: RangeOptions
  isRange?: boolean
  label?: string
}

const isNumber = (value: unknown): value is number => typeof value === 'number'

/** `<answer-slider result="answer.result" options="vm.rangeOptions" is-range="…" label="…">`, with its numbers. */
export const answerSlider = (): angular.IDirective<SliderScope> => ({
  restrict: 'E',
  scope: { result: '<', options: '<', isRange: '<', label: '<' },
  template: `
    <div class="FieldAnswer__scale"><span>{{ options.floor }}</span><div></div><span>{{ options.ceil }}</span></div>
    <output class="FieldAnswer__scaleValue">{{ result.value }}{{ isRange ? '…' + result.high : '' }}</output>`,
  link(scope, element) {
    const place = element.find('div')[1] as HTMLElement
    let slider: API | undefined
    const readValues = () => {
      const { result, options, isRange } = scope
      const low = result?.value ?? options.floor ?? 0
      return isRange ? [low, result?.high ?? options.ceil ?? 100] : [low]
    }
    const onSlide = ([value = 0, high]: number[]) =>
      scope.$applyAsync(() =>
        Object.assign(scope.result ?? {}, { value }, isNumber(high) && { high }),
      )
    const build = () => {
      slider?.destroy()
      const { label, options } = scope
      const { floor: start, ceil: end, step, disabled } = options
      slider = buildSlider(place, { label, start, end, step, values: readValues(), onSlide })
      if (disabled) slider.disable()
    }
    scope.$watchGroup(
      [
        'options.floor',
        'options.ceil',
        'options.step',
        'options.disabled',
        'isRange',
        'result',
        'label',
      ],
      build,
    )
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => slider?.destroy())
  },
})
