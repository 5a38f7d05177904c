/** Any object: an instance, a list or a date as well as a plain record. */
export const isRecord = <Fields extends object = object>(value: unknown): value is Fields =>
  typeof value === 'object' && value !== null
