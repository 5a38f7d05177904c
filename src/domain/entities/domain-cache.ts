/*
 * Looks up entity instances through two levels of maps, first by collection name and then by
 * record id. Each operation throws before it touches the maps when either key is not a non-empty
 * string. Nothing here expires, so an instance stays referenced until it is removed or replaced.
 */
import { buildLogger } from '~/domain/logger'
import { injectable } from '~/platform/services'
import type { DomainInstance } from './abstract-domain-class'
import type { DomainRegistry } from './registry'

const logger = buildLogger('entities/domain-cache')

function check(value: unknown, problem: string) {
  if (typeof value !== 'string' || !value)
    throw new Error(`$domainCache Error: you must ${problem}!`)
}

/** Holds the one live instance of each record. */
export class DomainCache {
  private readonly instances = new Map<string, Map<string, DomainInstance>>()

  constructor(private readonly $domain: Pick<DomainRegistry, 'getDomain'>) {}

  get(collection: string, id: string) {
    check(collection, 'specify a collection to retrieve its domain class')
    check(id, 'specify an id to retrieve')
    this.$domain.getDomain(collection)
    // Null covers both a collection that has no map yet and an id that is not in it.
    return this.instances.get(collection)?.get(id) ?? null
  }

  put(collection: string, id: string, instance: DomainInstance) {
    check(collection, 'provide a collection to register a domain class to')
    check(id, 'provide an id to cache')
    // The first put for a collection makes its map; a later put under the same id replaces the
    // instance.
    const known = this.instances.get(collection) ?? new Map()
    this.instances.set(collection, known.set(id, instance))
  }

  remove(collection: string, id: string) {
    check(collection, 'provide a collection to retrieve its domain class')
    check(id, 'specify an id to remove')
    logger.debug(
      `$domainCache.remove: removing id "${id}" from the "${collection}" collection cache.`,
    )
    // An unknown collection or id is passed over silently.
    this.instances.get(collection)?.delete(id)
  }
}

export const buildDomainCache = injectable(['$domain'], ($domain) => new DomainCache($domain))

declare module '~/platform/services' {
  interface Services {
    $domainCache: DomainCache
  }
}
