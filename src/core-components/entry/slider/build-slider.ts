import noUiSlider, { type API } from 'nouislider'
import './slider.css'

export interface SliderRange {
  start?: number | null
  end?: number | null
  step?: number | null
}

interface SliderOptions extends SliderRange {
  /** What is chosen, for screen readers. */
  label?: string
  /** One for each handle. */
  values: readonly number[]
  /** Called while a handle is moved, by finger, mouse or keyboard. */
  onSlide(values: number[]): void
}

/** Steps of tenths would otherwise end in 0.30000000000000004. */
const tidy = (value: number) => Number(value.toFixed(10))

/** The two ends of a range, in the order that the kit asks for. */
export const sortValues = (values: readonly number[]) => [...values].sort((a, b) => a - b)

/** Fills an element with a slider, for both screen layers. Whoever builds it destroys it. */
export function buildSlider(
  element: HTMLElement,
  { label, start, end, step, values, onSlide }: SliderOptions,
): API {
  const ends = [start ?? 0, end ?? 100] as const
  const [min, max] = [Math.min(...ends), Math.max(...ends)]
  const isFalling = ends[0] > ends[1]
  // The kit asks for the style of what it fills. On the page each slider of a form would have it found anew.
  const place = document.createElement('div')
  place.className = 'Slider'
  const slider = noUiSlider.create(place, {
    start: sortValues(values),
    direction: isFalling ? 'rtl' : 'ltr',
    // A form may name two ends that leave no room between them.
    range: { min, max: max > min ? max : min + 1 },
    step: step && step > 0 ? step : undefined,
    connect: values.length > 1 || (isFalling ? 'upper' : 'lower'),
    handleAttributes: label ? values.map(() => ({ 'aria-label': label })) : undefined,
  })
  slider.on('slide', (_texts, _handle, numbers) => onSlide(numbers.map(tidy)))
  element.replaceChildren(place)
  return slider
}
