/*
 * Sorts, filters and reshapes lists of records. Comparisons go through naturalCompare and matches
 * through toSearchText, applied to query and value alike. The filters leave their input as it is,
 * while sortByName, combineLists, toObject and replaceArrayContents change what they are given, so
 * callers holding the same objects see the change.
 */
import { isRecord } from '~/core-utilities/is-record'
import { naturalCompare } from './natural-compare'
import { toSearchText } from './search-text'

type PlainRecord = Record<string, unknown>

/**
 * A date becomes its milliseconds, so two Date objects of the same moment compare as equal
 * numbers.
 */
const toComparable = (value: unknown) => (value instanceof Date ? value.getTime() : value)

export const sortByPropertyAccessor =
  <Item>(accessFn: (item: Item) => unknown, ascending?: boolean, ignoreCase?: boolean) =>
  (a: Item, b: Item) =>
    naturalCompare(toComparable(accessFn(a)), toComparable(accessFn(b)), ascending, ignoreCase)

export const sortByProperty = <Name extends string>(
  propertyName: Name,
  ascending?: boolean,
  ignoreCase?: boolean,
) =>
  sortByPropertyAccessor(
    (item: { [Key in Name]?: unknown }) => item[propertyName],
    ascending,
    ignoreCase,
  )

/** Sorts the list itself. */
export const sortByName = <List extends { name?: unknown }[] | null | undefined>(list: List) => {
  list?.sort(sortByProperty('name', true))
  return list
}

export const toArray = <Item>(object: Record<string, Item> | null | undefined): Item[] =>
  Object.values(object ?? {})

const filterBy =
  (read: (item: PlainRecord) => unknown) =>
  <Item>(list: Item[], query?: unknown): Item[] => {
    // Without a usable query the very list comes back, not a copy.
    if (typeof query !== 'string' || !query) return list
    const wanted = toSearchText(query)
    return list.filter((item) => {
      const value = isRecord<PlainRecord>(item) && read(item)
      // A falsy value matches nothing: a name of 0 is not found by the query '0'.
      return Boolean(value) && toSearchText(String(value)).includes(wanted)
    })
  }

/**
 * The optional call covers records without a prototype, which have no toString.
 */
export const filterWithToString = filterBy((item) => item.toString?.())

export const filterByProperty = (propertyName: string) => filterBy((item) => item[propertyName])

type KeyedMap = Record<string, unknown> | null | undefined

/** The records of both maps in one list; each is marked with its key and the map it came from. */
export const combineLists = (list: KeyedMap, privateList: KeyedMap) =>
  [list, privateList].flatMap((map, index) =>
    Object.entries(map ?? {}).flatMap(([$id, record]) =>
      isRecord(record) ? Object.assign(record, { $id, isPrivate: index === 1 }) : [],
    ),
  )

/** For folding a list into a map by id. */
export const toObject = <Item extends { id?: string }>(acc: Record<string, Item>, record: Item) => {
  // A later record with the same id replaces the earlier one.
  acc[record.id as string] = record
  return acc
}

export const makeAbbreviate = () => (name: unknown) => {
  if (typeof name !== 'string') return
  // Not by its index: that would be half of an emoji.
  const [first = ''] = name
  return first.toUpperCase()
}

export const abbreviate = makeAbbreviate()

/** Refills the array in place: whoever holds it sees the new contents. */
export function replaceArrayContents<Item>(
  array: Item[],
  source: readonly Item[] | Record<string, Item>,
  maxCount?: number,
) {
  if (!Array.isArray(array) || !isRecord(source))
    throw new Error(
      `replaceArrayContents requires 2 arguments! The first must be an array. The second must be an array or object. Received '${typeof array} and ${typeof source}`,
    )
  // Taken before the array is emptied, since `source` may be the array itself: [1, 2, 3] refilled
  // from itself with maxCount 2 becomes [1, 2]. Without maxCount all items stay.
  const items = Object.values(source).slice(0, maxCount)
  array.length = 0
  for (const item of items) array.push(item)
}
