import { formatAs, getShownDate } from '~/core-utilities/dates'
import { isRecord } from '~/core-utilities/is-record'
import { type FeedEntry, type FeedLink, getFeedTarget } from './feed-entry'
import { buildLogger } from './logger'

const logger = buildLogger('entries')

/** Gives the record of a link, or what it is called; nothing for one that is gone or out of reach. */
export type LookUp = (link: FeedLink) => PromiseLike<unknown>

interface Needs {
  translate(key: string): string
  lookUp?: LookUp
}

interface Parameter {
  text: unknown
  /** The entry holds a name that its record has no more. */
  isStale?: boolean
}

/** The forms of a value, each known by its members. They are tried in this order. */
type Held = Partial<{
  date: number
  time: boolean
  msg: string
  id: string
  collection: string
  value: string
}>

/** Some names are made of those of other records, which may still have to load. */
type Named = Partial<
  Record<'toDescriptiveStringAsync' | 'toStringAsync', () => PromiseLike<string | null>>
>

/** Some records have a longer name for places where nothing around them says where they belong. */
const describe = async (found: unknown) =>
  isRecord<Named>(found)
    ? ((await found.toDescriptiveStringAsync?.()) ??
      (await found.toStringAsync?.()) ??
      String(found))
    : found

async function readLink(link: FeedLink, lookUp?: LookUp): Promise<Parameter> {
  // A name of which a part is out of reach is as good as none.
  const name = lookUp && (await describe(await lookUp(link)).catch(() => null))
  return name ? { text: name, isStale: name !== link.value } : { text: link.value }
}

/** A task's day without a time is the same for all who read of it. */
const describeDate = ({ date = 0, time }: Held) =>
  time ? formatAs.exactMoment(date) : formatAs.day(getShownDate(date, time !== false))

function readParameter(name: string, held: unknown, needs: Needs): Parameter | Promise<Parameter> {
  if (!isRecord<Held>(held)) return { text: held }
  const has = (member: keyof Held) => Object.hasOwn(held, member)
  if (has('date')) return { text: describeDate(held) }
  if (has('msg')) return { text: needs.translate(held.msg ?? '') }
  if (has('id') && has('collection')) return readLink(held as FeedLink, needs.lookUp)
  if (has('value')) return { text: held.value }
  logger.warn({ held }, `Unsupported activity feed data property ${name}`)
  return { text: held }
}

/** What an entry's text is filled with, and whether the entry is to be written anew. */
export async function readParameters(entry: FeedEntry, needs: Needs) {
  const given = { ...entry.data, feedable: entry.feedable, feedTarget: getFeedTarget(entry) }
  const parameters = await Promise.all(
    Object.entries(given).map(
      async ([name, held]) => [name, await readParameter(name, held, needs)] as const,
    ),
  )
  return {
    values: Object.fromEntries(parameters.map(([name, { text }]) => [name, text])),
    isStale: parameters.some(([, { isStale }]) => isStale),
  }
}
