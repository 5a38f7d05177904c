/*
 * Shows the hour and minute of a moment as HH:mm, with a slider for each. It holds no state of its
 * own: a moved slider hands `onChange` the moment with that unit set, and the parent passes it
 * back to be drawn.
 */
import { clsx } from 'clsx'
import type { MomentEditorProps } from './calendar'

interface TimeSlidersProps extends MomentEditorProps {
  minStep?: number
  hourStep?: number
}

export function TimeSliders({
  className,
  moment,
  onChange,
  minStep = 1,
  hourStep = 1,
}: TimeSlidersProps) {
  // Steps count from 0, so a `step` of 15 offers 0, 15, 30 and 45 minutes; 59 is then out of
  // reach.
  const drawSlider = (label: string, unit: 'hour' | 'minute', max: number, step: number) => (
    <label>
      <span className="time-text">{label}</span>
      <input
        type="range"
        className="u-slider-time"
        min={0}
        max={max}
        step={step}
        value={moment.get(unit)}
        onChange={({ target }) => onChange(moment.set(unit, Number(target.value)))}
      />
    </label>
  )
  return (
    <div className={clsx('m-time', className)}>
      <div className="showtime">
        <span className="time">{moment.format('HH')}</span>
        <span className="separater">:</span>
        <span className="time">{moment.format('mm')}</span>
      </div>
      <div className="sliders">
        {drawSlider('Hours:', 'hour', 23, hourStep)}
        {drawSlider('Minutes:', 'minute', 59, minStep)}
      </div>
    </div>
  )
}
