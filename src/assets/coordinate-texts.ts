/** By the number that a text begins with; null where there is nothing. */
export function convertToNumber(value: unknown) {
  if (typeof value === 'number') return value
  return typeof value === 'string' && value ? Number.parseFloat(value) : null
}

/** Latitude and longitude as numbers; null unless both are given. What is no number stays "not a number". */
export function sanitizeCoordinates(pair?: readonly unknown[] | null): [number, number] | null {
  const [latitude, longitude] = [convertToNumber(pair?.[0]), convertToNumber(pair?.[1])]
  return latitude === null || longitude === null ? null : [latitude, longitude]
}

export const OUT_OF_RANGE =
  'Latitude must be between -90 and +90. Longitude must be between -180 and 180. Otherwise leave blank.'
export const NAMELESS = 'New assets must have a name or ID!'
