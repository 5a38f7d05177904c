import { readCoordinate } from '~/core-utilities/location/degrees'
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
    if (typeof value !== 'string') return null
    const number = read(toPlainMinus(value))
    return Number.isFinite(number) ? number : defaultValue
  }

export const parseNumberEvent = buildParser((text) => Number.parseInt(text, 10))

/** Half of the world types a comma where the other half types a point. Degrees have no thousands. */
const toPoint = (text: string) => text.replace(',', '.')

export const parseFloatEvent = buildParser((text) => Number.parseFloat(toPoint(text)))

/** Also "33.8688 S", and its own half of a pasted pair. The letter of the other axis makes it no number. */
const buildCoordinateParser = (axis: Constraints['axis']) =>
  buildParser((text) => {
    const parts = text.split(/,\s+/).filter(Boolean).map(toPoint)
    const named = parts.map(readCoordinate).find((part) => part?.axis === axis)
    const own = (axis === 'longitude' && parts[1]) || parts[0] || ''
    const read = named ?? readCoordinate(own)
    if (read?.axis && !named) return Number.NaN
    return read?.degrees ?? Number.parseFloat(own)
  })

const parseCoordinateEvent = {
  latitude: buildCoordinateParser('latitude'),
  longitude: buildCoordinateParser('longitude'),
}

export const getParser = ({ isDecimal, axis }: Constraints = {}) => {
  if (axis) return parseCoordinateEvent[axis]
  return isDecimal ? parseFloatEvent : parseNumberEvent
}

export function applyNumericConstraint(value: number, { min, max }: Constraints = {}) {
  if (typeof max === 'number' && value > max) return max
  return typeof min === 'number' && value < min ? min : value
}
