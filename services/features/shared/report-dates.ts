const PARTS = /'[^']*'|yyyy|MM?|dd?|HH?|mm|ss|Z/g

const PLACES = { y: 'year', M: 'month', d: 'day', H: 'hour', m: 'minute', s: 'second' } as const

/** A moment in a time zone, written by a pattern such as "yyyy-MM-dd'T'HH:mm:ssZ". */
export function writeDate(moment: number, pattern: string, timeZone = 'UTC') {
  const format = new Intl.DateTimeFormat('en-US', {
    timeZone,
    hourCycle: 'h23',
    year: 'numeric',
    month: 'numeric',
    day: 'numeric',
    hour: 'numeric',
    minute: 'numeric',
    second: 'numeric',
    timeZoneName: 'longOffset',
  })
  const parts = new Map<string, string>(
    format.formatToParts(moment).map(({ type, value }) => [type, value]),
  )
  const offset = (parts.get('timeZoneName') ?? '').replace(/GMT|:/g, '') || '+0000'
  return pattern.replace(PARTS, (part) => {
    if (part.startsWith("'")) return part.slice(1, -1)
    if (part === 'Z') return offset
    const place = PLACES[part[0] as keyof typeof PLACES]
    return Number(parts.get(place)).toString().padStart(part.length, '0')
  })
}
