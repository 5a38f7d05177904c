/*
 * Gathers what the features declare into one model, with maps by name for collections, lists,
 * commands, routes and doors. Collections are first completed with the fields and lists that their
 * privacy and statuses imply. A name that occurs twice within a map stops the construction, and so
 * does anything that findOversights reports at the end, so a Model that exists has passed both
 * tests.
 */
import type { Collection, Command, DatabaseNode, Door, Feature, List } from './feature'
import { findOversights } from './oversights'
import { statusFields } from './records/statuses'
import { privateLists } from './rights/private-access'

/** With the fields and lists that follow from what a collection declares. */
const complete = (collection: Collection): Collection => ({
  ...collection,
  fields: {
    ...collection.fields,
    ...(collection.privacy && { isPrivate: { type: 'boolean', start: false, isLasting: true } }),
    ...(collection.statuses && statusFields(collection.statuses)),
  },
  mutual: [
    ...(collection.mutual ?? []),
    ...(collection.privacy ? privateLists(collection.name) : []),
  ],
})

/**
 * Throws on a repeated name, since a plain Map would silently let the later part replace the
 * earlier one. The order of the parts is kept.
 */
function byName<Part>(kind: string, parts: [name: string, part: Part][]) {
  const named = new Map<string, Part>()
  for (const [name, part] of parts) {
    if (named.has(name)) throw new Error(`Two features bring the ${kind} "${name}".`)
    named.set(name, part)
  }
  return named
}

/** What all features together declare. */
export class Model {
  readonly collections: Map<string, Collection>
  readonly lists: Map<string, List>
  readonly nodes: DatabaseNode[]
  readonly commands: Map<string, Command>
  readonly routes: Map<string, Command>
  readonly openRoutes: Map<string, Command>
  readonly doors: Map<string, Door>
  /**
   * Pairs rather than a map: a path that two features bring stays in twice, in the order of the
   * features.
   */
  readonly records: [path: string, value: unknown][]

  constructor(readonly features: Feature[]) {
    // Joins one kind of part from all features, in their order; a feature that declares none adds
    // nothing.
    const all = <Part>(partsOf: (feature: Feature) => Part[] | undefined) =>
      features.flatMap((feature) => partsOf(feature) ?? [])
    // For parts that features keep in a record, whose keys become the names.
    const named = <Part>(kind: string, partsOf: (feature: Feature) => Record<string, Part>) =>
      byName(
        kind,
        all((feature) => Object.entries(partsOf(feature))),
      )

    this.collections = byName(
      'collection',
      all(({ collections }) => collections).map((one) => [one.name, complete(one)]),
    )
    this.lists = byName(
      'list',
      all(({ lists }) => lists).map((list) => [list.path, list]),
    )
    this.nodes = all(({ nodes }) => nodes)
    this.commands = named('command', ({ commands = {} }) => commands)
    this.routes = named('route', ({ routes = {} }) => routes)
    this.openRoutes = named('route', ({ openRoutes = {} }) => openRoutes)
    this.doors = named('door', ({ doors = {} }) => doors)
    this.records = all(({ records = {} }) => Object.entries(records))

    // Has to come last, as it reads the collections and lists from this very object. All
    // oversights are put into one error, so that they can be mended together.
    const oversights = findOversights(this)
    if (oversights.length > 0)
      throw new Error(['Features are not whole:', ...oversights].join('\n'))
  }
}
