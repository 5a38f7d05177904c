/** Any object: an instance, a list or a date as well as a plain record. */
export const isRecord = <Fields extends object = object>(value: unknown): value is Fields =>
  typeof value === 'object' && value !== null

/** An object that is nothing but its fields. */
export const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  isRecord(value) && [Object.prototype, null].includes(Object.getPrototypeOf(value))
