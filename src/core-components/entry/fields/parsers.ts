/*
 * Turns what an input reports into the value that a form keeps, and holds numbers within their
 * limits. getParser chooses by the constraints: an axis comes first, then isDecimal, and whole
 * numbers are the rest. The parsers don't look at min or max, so applyNumericConstraint is a step
 * of its own after them.
 */
import { readCoordinates, toLatLong } from '~/core-utilities/location/typed-coordinates'
import { toPlainMinus } from '~/core-utilities/read-number'
import type { Constraints } from './field-types'

interface InputEvent {
  target: { value?: unknown }
}

export const parseCheckboxEvent = ({ target: { value } }: InputEvent) =>
  value === true || value === 'true'

const buildParser =
  (read: (text: string) => number) =>
  ({ target: { value } }: InputEvent, defaultValue: number | null = null) => {
    // The default replaces only text without a finite number, such as an empty one; a value that
    // is not text gives null whatever the default.
    if (typeof value !== 'string') return null
    const number = read(toPlainMinus(value))
    return Number.isFinite(number) ? number : defaultValue
  }

export const parseNumberEvent = buildParser((text) => Number.parseInt(text, 10))

/** Half of the world types a comma where the other half types a point. */
export const parseFloatEvent = buildParser((text) => Number.parseFloat(text.replace(',', '.')))

/** Also of its own half of a pasted pair. A text that could be another place gives "not a number". */
const buildCoordinateParser =
  (axis: 'latitude' | 'longitude') =>
  ({ target: { value } }: InputEvent) => {
    const [one, other] = readCoordinates(typeof value === 'string' ? value : '')
    if (!one) return null
    if (other) return toLatLong(one, other)[axis === 'latitude' ? 0 : 1]
    // A single coordinate that names the other axis is refused, while one that names none fits
    // either field.
    return one.axis && one.axis !== axis ? Number.NaN : one.degrees
  }

const parseCoordinateEvent = {
  latitude: buildCoordinateParser('latitude'),
  longitude: buildCoordinateParser('longitude'),
}

export const getParser = ({ isDecimal, axis }: Constraints = {}) => {
  if (axis) return parseCoordinateEvent[axis]
  return isDecimal ? parseFloatEvent : parseNumberEvent
}

export function applyNumericConstraint(value: number, { min, max }: Constraints = {}) {
  // Both comparisons are false for NaN, so it passes unchanged.
  if (typeof max === 'number' && value > max) return max
  return typeof min === 'number' && value < min ? min : value
}
