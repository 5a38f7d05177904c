/*
 * Draws a percentage with its label above a slider that moves in whole steps.
 */
import { Slider } from '~/core-components/entry/slider'

interface SettingsSliderProps {
  label: string
  /** In percent. */
  value?: number
  /**
   * The lowest value that can be chosen; the upper end is fixed at 100.
   */
  start: number
  onSlide(value: number): void
}

/** A share that is chosen by hand. */
export const SettingsSlider = ({ label, value = 0, start, onSlide }: SettingsSliderProps) => (
  <>
    <div className="SettingsSection__row">
      {label} <b>{value}%</b>
    </div>
    <Slider
      label={label}
      start={start}
      end={100}
      step={1}
      values={[value]}
      onSlide={([next = value]) => onSlide(next)}
    />
  </>
)
