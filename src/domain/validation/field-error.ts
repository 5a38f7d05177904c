interface FieldErrorOptions {
  /** The name of the field. */
  field: string | undefined
  /** The message key that is tried first. */
  code: string
  rejectedValue: unknown
  /** The values that the message may name. */
  arguments: Record<string, unknown> | unknown[]
  /** The message key for when the first one has no text. */
  defaultCode: string
}

/** One rule that a value broke. */
export class FieldError implements Readonly<FieldErrorOptions> {
  declare readonly field: string | undefined
  declare readonly code: string
  declare readonly rejectedValue: unknown
  declare readonly arguments: Record<string, unknown> | unknown[]
  declare readonly defaultCode: string

  constructor(options: FieldErrorOptions) {
    Object.assign(this, options)
    Object.freeze(this)
  }
}
