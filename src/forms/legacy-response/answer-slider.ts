/*
 * Wraps the slider of the core components in an AngularJS directive for scale answers. Bindings
 * flow in through watches that rebuild the slider, and movements flow back by changing the bound
 * result object in place.
 */
import type angular from 'angular'
import { buildSlider } from '~/core-components/entry/slider'
import type { ScaleResult } from '~/forms/fields/answer'
import type { FieldOptions } from '~/forms/fields/form-field'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

interface SliderScope extends angular.IScope {
  /** What the slider changes. */
  result?: ScaleResult | null
  options: FieldOptions
  label?: string
}

const isNumber = (value: unknown): value is number => typeof value === 'number'

/**
 * `<answer-slider result="answer.result" options="field.options" label="…">`, with its numbers. With the
 * attribute `disabled` it only shows the answer.
 */
export const answerSlider = (): angular.IDirective<SliderScope> => ({
  restrict: 'E',
  scope: { result: '<', options: '<', label: '<' },
  template: `
    <div class="FieldAnswer__scale"><span>{{ options.startNumber }}</span><div></div><span>{{ options.endNumber }}</span></div>
    <output class="FieldAnswer__scaleValue">{{ result.value }}{{ options.range ? '…' + result.high : '' }}</output>`,
  link(scope, element, attributes) {
    // The second div of the template is the empty one between the two numbers, so the order of the
    // markup matters.
    const place = element.find('div')[1] as HTMLElement
    let slider: ReturnType<typeof buildSlider> | undefined
    // A range from 0 to 10 without an answer starts at [0, 10], a single value at [0]. An answer
    // of 0 is kept, as only null and undefined fall back.
    const readValues = () => {
      const { result, options } = scope
      const low = result?.value ?? options.startNumber ?? 0
      return options.range ? [low, result?.high ?? options.endNumber ?? 100] : [low]
    }
    // $applyAsync brings the change into a digest. The result keeps its identity, so the watch on
    // it stays quiet and the slider isn't rebuilt while it is being moved.
    const onSlide = ([value = 0, high]: number[]) =>
      scope.$applyAsync(() =>
        Object.assign(scope.result ?? {}, { value }, isNumber(high) && { high }),
      )
    const build = () => {
      slider?.destroy()
      const { label, options } = scope
      const { startNumber: start, endNumber: end, step } = options
      slider = buildSlider(place, { label, start, end, step, values: readValues(), onSlide })
      if ('disabled' in attributes) slider.disable()
    }
    // Also runs once at the start, which builds the first slider.
    scope.$watchGroup(
      [
        'options.startNumber',
        'options.endNumber',
        'options.step',
        'options.range',
        'result',
        'label',
      ],
      build,
    )
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => slider?.destroy())
  },
})
