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
    const number = read(value)
    return Number.isFinite(number) ? number : defaultValue
  }

export const parseNumberEvent = buildParser((text) => Number.parseInt(text, 10))

/** Half of the world types a comma where the other half types a point. */
export const parseFloatEvent = buildParser((text) => Number.parseFloat(text.replace(',', '.')))

export function applyNumericConstraint(value: number, { min, max }: Constraints = {}) {
  if (typeof max === 'number' && value > max) return max
  return typeof min === 'number' && value < min ? min : value
}
