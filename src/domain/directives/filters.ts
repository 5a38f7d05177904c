import { isRecord } from '~/core-utilities/is-record'
import { toSearchText } from '~/core-utilities/lists'

type Keyed = Record<string, unknown>

const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''
const keep = (collection: object, passes: (item: unknown, key: string) => boolean): Keyed =>
  Object.fromEntries(Object.entries(collection ?? {}).filter(([key, item]) => passes(item, key)))

const idsOf = (instances: unknown[]) =>
  instances.map((instance) => (isRecord<Keyed>(instance) ? instance.$id : null)).filter(Boolean)

/** Leaves out the entries under the keys of a record, or those of a list of instances. */
export const excludeDomain = () => (collection: object, query: unknown) => {
  if (!query) return collection
  const excluded = Array.isArray(query) ? idsOf(query) : isRecord(query) ? Object.keys(query) : []
  return keep(collection, (_, key) => !excluded.includes(key))
}

/** Keeps the items one of whose text fields contains the query. */
export const filterDomain = () => (collection: object, query: unknown) => {
  if (!isText(query)) return collection
  const sought = toSearchText(query)
  const contains = (item: Keyed) =>
    Object.keys(item).some((name) => {
      const value = item[name]
      return isText(value) && toSearchText(value).includes(sought)
    })
  return keep(collection, (item) => isRecord<Keyed>(item) && contains(item))
}

/** Keeps the items whose text form contains the query. */
export const filterDomainAsString = () => (collection: object, query: unknown) => {
  if (!isText(query)) return collection
  const sought = toSearchText(query)
  return keep(collection, (item) => isRecord(item) && toSearchText(String(item)).includes(sought))
}
