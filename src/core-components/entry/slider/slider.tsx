import type { API } from 'nouislider'
import { useLayoutEffect, useRef } from 'react'
import { useLatest } from '~/core-components/helpers'
import { buildSlider, type SliderRange, sortValues } from './build-slider'

interface SliderProps extends SliderRange {
  /** What is chosen, for screen readers. */
  label: string
  values: readonly number[]
  disabled?: boolean
  onSlide(values: number[]): void
}

/** Chooses a number between two ends, or with two values a part of what lies between them. */
export function Slider({ label, start, end, step, values, disabled, onSlide }: SliderProps) {
  const place = useRef<HTMLDivElement>(null)
  const slider = useRef<API>(undefined)
  const latest = useLatest({ values, onSlide })
  const handleCount = values.length

  // biome-ignore lint/correctness/useExhaustiveDependencies: another number of handles is another slider
  useLayoutEffect(() => {
    if (!place.current) return
    const built = buildSlider(place.current, {
      label,
      start,
      end,
      step,
      values: latest.current.values,
      onSlide: (moved) => latest.current.onSlide(moved),
    })
    slider.current = built
    return () => built.destroy()
  }, [label, start, end, step, handleCount])

  useLayoutEffect(() => {
    const shown = [slider.current?.get(true) ?? []].flat()
    // While a handle is moved it is where it should be.
    const next = sortValues(values)
    if (next.some((value, index) => value !== shown[index])) slider.current?.set(next, false)
  }, [values])

  useLayoutEffect(() => {
    if (disabled) slider.current?.disable()
    else slider.current?.enable()
  }, [disabled])

  return <div ref={place} />
}
