const KINDS = {
  lat: {
    most: 90,
    negative: 'S',
    positive: 'N',
    error: ' Degrees Latitude must be in the range of -90. to 90. ',
  },
  lon: {
    most: 180,
    negative: 'W',
    positive: 'E',
    error: ' Degrees Longitude must be in the range of -180 to 180. ',
  },
}

const MILLION = 1_000_000
const SHORTEST_FRACTION = 100_000

/** Decimal degrees as degrees, minutes, seconds and direction. */
export function toDegreesMinutesSeconds(value: number, kind: keyof typeof KINDS) {
  const { most, negative, positive, error } = KINDS[kind]
  const millionths = Math.round(Math.abs(value) * MILLION)
  if (millionths > most * MILLION) throw new Error(error)
  const days = Math.floor(millionths / MILLION)
  const allMinutes = ((millionths % MILLION) * 60) / MILLION
  const minutes = Math.floor(allMinutes)
  const fraction = Math.floor((allMinutes - minutes) * SHORTEST_FRACTION) / SHORTEST_FRACTION
  const seconds = String(Math.round(fraction * 60))
  const direction = value < 0 ? negative : positive
  return {
    days,
    minutes,
    seconds,
    direction,
    toString: () => `${days}º ${minutes}' ${seconds}'' ${direction}`,
  }
}

export function toDecimalDegrees(
  degrees: number,
  minutes: number,
  seconds: number,
  direction: string,
) {
  const value = degrees + minutes / 60 + seconds / 3600
  return ['s', 'w'].includes(direction.toLowerCase()) ? -value : value
}

const toNumber = (text: string) => Number(text.replace(',', '.'))

/** Half of the world types a comma where the other half types a point. Degrees have no thousands. */
const NUMBER = '\\d+(?!\\d)(?:[.,]\\d*(?!\\d))?'
const SIGN = '[-+\u2212\u2013]'
const DEGREE_SIGN = '[°º˚]'
const COMPASS = '[NSEW]|north|south|east|west'

/** The signs behind minutes and seconds may lack. */
const WRITTEN = new RegExp(
  `^\\s*(${COMPASS})?\\s*(${SIGN})?(${NUMBER}|\\.\\d+)\\s*(${DEGREE_SIGN})?\\s*(?:(${NUMBER})\\s*['′’]?\\s*(?:(${NUMBER})\\s*(?:["″”]|['′’]{2})?)?)?\\s*(${COMPASS})?\\s*$`,
  'i',
)

export interface Coordinate {
  degrees: number
  /** Named by its point of the compass. */
  axis?: 'latitude' | 'longitude'
}

/**
 * A text that as a whole is one coordinate, such as `-33.8688`, `33,8688 South`, `S 33° 52.128'` or
 * `33° 52' 7.7" S`; nothing for any other. It is "not a number" with minutes or seconds that are none.
 */
export function readCoordinate(text: string): Coordinate | undefined {
  const [, before, sign, whole, degreeSign, minutes, seconds = '0', after] =
    WRITTEN.exec(text) ?? []
  const letter = (after ?? before)?.charAt(0).toUpperCase()
  if (!whole || (before && after)) return undefined
  // Two numbers alone, or a second one behind decimals, are two coordinates.
  if (minutes && (/[.,]/.test(whole) || !(letter || degreeSign))) return undefined
  const parts = [toNumber(minutes ?? '0'), toNumber(seconds)] as const
  const isNegative = sign && sign !== '+'
  return {
    degrees: parts.some((part) => part >= 60)
      ? Number.NaN
      : toDecimalDegrees(toNumber(whole), ...parts, isNegative ? 'S' : (letter ?? 'N')),
    ...(letter && { axis: 'NS'.includes(letter) ? 'latitude' : 'longitude' }),
  }
}
