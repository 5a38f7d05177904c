const ILLEGAL = /[.$[\]/#]/

/** A text that can stand as one part of a database path: never empty, and no path itself. */
export const isRecordKey = (value: unknown): value is string =>
  typeof value === 'string' && value !== '' && !value.includes('/')

export const keyIsValid = (key: unknown) =>
  ['string', 'number', 'boolean'].includes(typeof key) && !ILLEGAL.test(String(key))

export function sanitizeKey(key: string, lowercase = false) {
  const clean = key.replaceAll('.', ',').replace(/[$[\]/#]/g, '-')
  return lowercase ? clean.toLowerCase() : clean
}
