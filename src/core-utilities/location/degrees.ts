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

const NUMBER = '(\\d+(?:\\.\\d+)?)'

/** Such as `33.8688 S`, `S 33° 52.128'` or `33° 52' 7.7" S`. The signs behind minutes and seconds may lack. */
const WRITTEN = new RegExp(
  `^\\s*([NSEW])?\\s*([-\\u2212])?${NUMBER}\\s*[°º]?\\s*(?:${NUMBER}\\s*['′’]?\\s*(?:${NUMBER}\\s*(?:["″”]|['′’]{2})?)?)?\\s*([NSEW])?\\s*$`,
  'i',
)

/**
 * A coordinate that is written with a letter of the compass or a degree sign; nothing for any other
 * text. It is "not a number" with minutes or seconds that are none.
 */
export function readCoordinate(text: string) {
  const [, before, minus, whole, minutes = '0', seconds = '0', after] = WRITTEN.exec(text) ?? []
  const letter = (after ?? before)?.toUpperCase()
  if (!whole || !(letter || /[°º]/.test(text))) return undefined
  const parts = [Number(minutes), Number(seconds)] as const
  return {
    degrees: parts.some((part) => part >= 60)
      ? Number.NaN
      : toDecimalDegrees(Number(whole), ...parts, letter ?? (minus ? 'S' : 'N')),
    axis: letter && ('NS'.includes(letter) ? 'latitude' : 'longitude'),
  }
}
