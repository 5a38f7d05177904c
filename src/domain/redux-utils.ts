import type angular from 'angular'
import { buildInjector } from '~/core-utilities/injector'
import { isRecord } from '~/core-utilities/is-record'
import type { Services } from '~/platform/services'
import type { AbstractDomainClass, DomainClass } from './entities/abstract-domain-class'

const dependencies: Partial<Pick<Services, '$domain' | '$q'>> = {}

/** Hands over the registry of entity classes at start-up. */
export const injector = buildInjector(dependencies, ['$domain', '$q'])

type Found = AbstractDomainClass | null

interface AnyRecord {
  $class?: DomainClass
  $getDomainLink?(field: string): PromiseLike<Found>
  id?: string
  collection?: string
  [field: string]: unknown
}

function getRegistry() {
  if (!dependencies.$domain)
    throw new Error(
      'AppModel has not been initialized properly. If this is a test, you must mock core-utilities/domain/ReduxUtils dependencies.',
    )
  return dependencies.$domain
}

function promise(find: () => Found | PromiseLike<Found>) {
  const found = (async () => find())()
  return (dependencies.$q?.resolve(found) ?? found) as angular.IPromise<Found>
}

/** The instance that a link field names; null when it holds no link. */
export const getDomainLink = (record: unknown, field: string) =>
  promise(() => {
    const registry = getRegistry()
    if (!isRecord<AnyRecord>(record)) return null
    if (record.$getDomainLink) return record.$getDomainLink(field)
    return isRecord<AnyRecord>(record[field]) ? registry.getDomainInstance(record[field]) : null
  })

/** The instance of a record of either kind; it rejects when the collection has no class. */
export const getDomainInstance = (record: unknown) =>
  promise(() => {
    if (!isRecord<AnyRecord>(record)) return null
    if (record.$class) return record as unknown as AbstractDomainClass
    const { id, collection } = record
    return id && collection ? getRegistry().getDomain(collection).$get(id) : null
  })

/** The class of a record, or of a collection by its name. */
export function getDomainClass(recordOrCollection: unknown): DomainClass | null {
  const registry = getRegistry()
  if (typeof recordOrCollection === 'string') return registry.getDomainClass(recordOrCollection)
  if (!isRecord<AnyRecord>(recordOrCollection)) return null
  const { $class, collection = '' } = recordOrCollection
  return $class ?? registry.getDomainClass(collection)
}
