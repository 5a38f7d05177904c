import type { PinRecord } from '~/priorities/pin-record'
import { targetIsTask } from '~/priorities/target-is-task'
import { timeOffset } from '~/tasks/schedule-status'
import { getTaskDate } from '~/tasks/task-dates'

/** The date that a pin shows: when its task was done or is due, or when another record changed. */
export function getTargetDate(pin?: PinRecord | null) {
  if (!pin) return undefined
  const { target } = pin
  if (!targetIsTask(target)) return target ? target.lastUpdated : pin.lastUpdated
  return (getTaskDate(target) as number | undefined) ?? target?.scheduled
}

/** The same for the order of a list: a day without a time ends with the day. */
export function getSortingDate(pin?: PinRecord | null) {
  const date = getTargetDate(pin)
  const target = pin?.target
  if (!targetIsTask(target) || date !== target?.scheduled) return date
  if (!date) return undefined
  return target?.useTime ? date : date + timeOffset - 1
}

/** Those without a date come last. */
export const applySortOptions = <Pin extends PinRecord>(pins: Pin[]) => {
  const dates = new Map(pins.map((pin) => [pin, getSortingDate(pin) ?? Number.POSITIVE_INFINITY]))
  const dateOf = (pin: Pin) => dates.get(pin) as number
  return pins.sort((a, b) => (dateOf(a) === dateOf(b) ? 0 : dateOf(a) - dateOf(b)))
}
