import type { DurationUnit } from './duration-units'
import type { FieldType } from './field-type'

/** One choice of a list. Its id is never given to another item of the field. */
export interface ListItem {
  id: number
  label: string
}

/** The options of all types together; a field has those of its own type. */
export interface FieldOptions {
  required?: boolean
  isNumber?: boolean
  minLength?: number | null
  maxLength?: number | null
  includeDate?: boolean
  includeTime?: boolean
  defaultUnit?: DurationUnit
  startNumber?: number | null
  endNumber?: number | null
  step?: number | null
  range?: boolean
  items?: ListItem[]
  /** The id of the item that is added next. */
  next?: number
  selectMany?: boolean
  captureUserLocation?: boolean
  expectedFileCount?: number | null
  expectedFileCountApproximation?: boolean
  domainCollections?: { collection: string }[]
}

export type OptionName = keyof FieldOptions

/** One question of a form. */
export interface FormField {
  /** Stays the same in all versions of the form. */
  id: string
  title: string
  description: string
  type: FieldType
  /** Tells one definition of the field from another; a field that was never stored has none. */
  version?: string
  options: FieldOptions
  /** Asked no more, and kept for the answers that were given. */
  legacy?: boolean
}

/** The questions of a form as they were at one time. It never changes. */
export interface FormVersion {
  id: string
  fields: FormField[]
}
