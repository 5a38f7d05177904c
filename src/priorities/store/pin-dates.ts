import { getShownDate } from '~/core-utilities/dates/days'
import type { PinRecord } from '~/priorities/pin-record'
import { targetIsTask } from '~/priorities/target-is-task'
import { timeOffset } from '~/tasks/schedule-status'
import { getTaskDate } from '~/tasks/task-dates'

/** The date of a pin: when its task was done or is due, or when another record changed. */
export function getTargetDate(pin?: PinRecord | null) {
  if (!pin) return undefined
  const { target } = pin
  if (!targetIsTask(target)) return target ? target.lastUpdated : pin.lastUpdated
  return (getTaskDate(target) as number | undefined) ?? target?.scheduled
}

const isDueDate = (date: unknown, target: PinRecord['target']) =>
  targetIsTask(target) && date === target?.scheduled

/** The same as a clock here shows it. */
export function getShownPinDate(pin?: PinRecord | null) {
  const date = getTargetDate(pin)
  return getShownDate(date, !isDueDate(date, pin?.target) || pin?.target?.useTime)
}

/** The same for the order of a list: a day without a time ends with the day. */
export function getSortingDate(pin?: PinRecord | null) {
  const date = getTargetDate(pin)
  if (!isDueDate(date, pin?.target)) return date
  if (!date) return undefined
  return pin?.target?.useTime ? date : date + timeOffset - 1
}

/** A day that ends later for whoever planned it stands among its own days here. */
function getPlace(pin: PinRecord) {
  const [date, shown] = [getSortingDate(pin), getShownPinDate(pin)]
  if (!date || !shown) return date ?? Number.POSITIVE_INFINITY
  return Math.min(date, new Date(shown).setHours(23, 59, 59, 999))
}

/** Those without a date come last. */
export const applySortOptions = <Pin extends PinRecord>(pins: Pin[]) => {
  const places = new Map(pins.map((pin) => [pin, getPlace(pin)]))
  const placeOf = (pin: Pin) => places.get(pin) as number
  return pins.sort((a, b) => (placeOf(a) === placeOf(b) ? 0 : placeOf(a) - placeOf(b)))
}
