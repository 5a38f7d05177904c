import { dayjs } from '~/core-utilities/dates'
import { ValuePicker } from './value-picker'

type Period = 'AM' | 'PM'

interface Cell<Value> {
  value: Value
  selected: boolean
}

const HOURS = Array.from({ length: 12 }, (_, index) => index + 1)
const MINUTES = Array.from({ length: 12 }, (_, index) => index * 5)
const PERIODS = ['AM', 'PM'] as const

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** A step past an end begins anew at the other, and moves nothing else. */
const wrap = (value: number, last: number) => {
  if (value > last) return 0
  return value < 0 ? last : value
}

const toCells = <Value>(values: readonly Value[], chosen: Value): Cell<Value>[] =>
  values.map((value) => ({ value, selected: value === chosen }))

/** The clock of the time dialog. It changes the time of day of a value and keeps its date. */
export class TimePicker extends ValuePicker {
  /** The minute, then the hour of the day */
  timeOffsets: [number, number] = [0, 0]
  time: { h: number; m: string; p: Period } = { h: 12, m: '00', p: 'AM' }
  meridiem: Record<Period, string> = { AM: '', PM: '' }
  clock: { hours: Cell<number>[]; minutes: Cell<string>[]; periods: Cell<Period>[] } = {
    hours: [],
    minutes: [],
    periods: [],
  }

  /** Shows the time of the value, or steps on from the one that is shown. */
  init(minute = 0, hour = 0) {
    if (!minute && !hour) {
      this.selected = this.value ? dayjs(this.value) : dayjs()
      this.timeOffsets = [this.selected.minute(), this.selected.hour()]
    }
    const [minutes, hours] = this.timeOffsets
    const [m, h] = [wrap(minutes + minute, 59), wrap(hours + hour, 23)]
    const midnight = dayjs().startOf('day')
    this.meridiem = { AM: midnight.format('A'), PM: midnight.hour(12).format('A') }
    this.time = { h: h % 12 || 12, m: twoDigits(m), p: h < 12 ? 'AM' : 'PM' }
    this.setClock()
  }

  setSelected<Unit extends 'h' | 'm' | 'p'>(
    unit: Unit,
    { value }: { value: TimePicker['time'][Unit] },
  ) {
    this.time[unit] = value
    this.setClock()
  }

  now() {
    const now = dayjs()
    this.value = this.selected.hour(now.hour()).minute(now.minute()).startOf('minute').toDate()
    this.init()
  }

  setClock() {
    const { h, m, p } = this.time
    const minute = Number(m)
    const hour = (h % 12) + (p === 'PM' ? 12 : 0)
    const nearest = (Math.round(minute / 5) * 5) % 60
    this.clock = {
      hours: toCells(HOURS, h),
      minutes: toCells(MINUTES.map(twoDigits), twoDigits(nearest)),
      periods: toCells(PERIODS, p),
    }
    this.timeOffsets = [minute, hour]
    this.selected = this.selected.hour(hour).minute(minute).startOf('minute')
  }
}
