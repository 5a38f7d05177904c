/** What a field edits. `select` only names, in the description of a form, a field that is a dropdown. */
export const INPUT_TYPES = {
  text: 'text',
  password: 'password',
  email: 'email',
  number: 'number',
  text_long: 'text_long',
  checkbox: 'checkbox',
  select: 'select',
} as const

export type InputType = keyof typeof INPUT_TYPES

export const ValidationMode = { onChange: 'onChange', onBlur: 'onBlur' } as const
export type ValidationMode = keyof typeof ValidationMode

export type FieldValue = string | number | boolean | null | undefined

export interface Constraints {
  /** The field may stay empty. */
  nullable?: boolean
  /** Characters of a text, or the value of a number. */
  min?: number
  max?: number
  /** A number may have decimals. */
  isDecimal?: boolean
  /** Of a coordinate, which may come with its degree sign and its letter of the compass. */
  axis?: 'latitude' | 'longitude'
}

/** A text is shown as it is, a message is translated. */
export type FieldError = string | { code: string; params?: object } | null | undefined

/** What every input of a form tells its owner. */
export interface ChangeEvent<Value = FieldValue> {
  target: { value?: Value; isValid: boolean }
}

/** The owner's own check. Its answer stands in place of both the typed value and the field's rules. */
export type OwnerCheck = (change: {
  prev: FieldValue
  next: FieldValue
}) => { value: FieldValue; error?: FieldError } | null | undefined
