import { DURATION_UNITS } from './duration-units'
import type { FieldType } from './field-type'
import type { FieldOptions, OptionName } from './form-field'

export interface OptionConstraint {
  type: 'boolean' | 'number' | 'string' | 'JSON'
  min?: number
  inList?: readonly string[]
  /** Offered among the advanced options. */
  advancedOption: boolean
  defaultValue: boolean | number | string | readonly never[]
}

type OptionConstraints = Partial<Record<OptionName, OptionConstraint>>

const flag = (defaultValue = false): OptionConstraint => ({
  type: 'boolean',
  advancedOption: true,
  defaultValue,
})

const number = (defaultValue: number, min?: number): OptionConstraint => ({
  type: 'number',
  ...(min !== undefined && { min }),
  advancedOption: true,
  defaultValue,
})

const list = (): OptionConstraint => ({ type: 'JSON', advancedOption: false, defaultValue: [] })

/** Every option that a field of a type carries, in the order in which they are shown. */
export const OPTIONS_CONSTRAINTS: Readonly<Record<FieldType, OptionConstraints>> = {
  text_short: { required: flag(), isNumber: flag() },
  // A length of 0 is no bound.
  text_long: { required: flag(), minLength: number(0, 0), maxLength: number(0, 0) },
  date: { required: flag(), includeDate: flag(true), includeTime: flag() },
  duration: {
    required: flag(),
    defaultUnit: {
      type: 'string',
      inList: DURATION_UNITS,
      advancedOption: true,
      defaultValue: 'hours',
    },
  },
  scale: {
    required: flag(),
    startNumber: number(0),
    endNumber: number(100),
    step: number(1, 1),
    range: flag(),
  },
  list: {
    required: flag(),
    items: list(),
    next: { ...number(0, 0), advancedOption: false },
    selectMany: flag(),
  },
  location: { required: flag(), captureUserLocation: flag() },
  file: {
    required: flag(),
    expectedFileCount: number(0, 0),
    expectedFileCountApproximation: flag(),
  },
  reference_link: { required: flag(), domainCollections: list(), selectMany: flag() },
}

/** Of one type or of all, as a copy that a caller may write into. */
export function generateOptionsConstraints(type: FieldType): OptionConstraints
export function generateOptionsConstraints(): Record<FieldType, OptionConstraints>
export function generateOptionsConstraints(type?: FieldType) {
  return structuredClone(type ? (OPTIONS_CONSTRAINTS[type] ?? {}) : OPTIONS_CONSTRAINTS)
}

/** What a new field of a type starts with. */
export function generateOptions(type: FieldType): FieldOptions {
  const constraints = Object.entries(generateOptionsConstraints(type))
  return Object.fromEntries(constraints.map(([name, { defaultValue }]) => [name, defaultValue]))
}
