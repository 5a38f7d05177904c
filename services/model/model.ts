import type { Collection, Command, DatabaseNode, Door, Feature, List } from './feature'

const gather = (records: (Record<string, Command> | undefined)[]) =>
  new Map(records.flatMap((record) => Object.entries(record ?? {})))

/** What all features together declare. */
export class Model {
  readonly collections: Map<string, Collection>
  readonly lists: List[]
  readonly nodes: DatabaseNode[]
  readonly commands: Map<string, Command>
  readonly routes: Map<string, Command>
  readonly openRoutes: Map<string, Command>
  readonly doors: Map<string, Door>
  readonly records: [path: string, value: unknown][]

  constructor(features: Feature[]) {
    const collections = features.flatMap((feature) => feature.collections ?? [])
    this.collections = new Map(collections.map((collection) => [collection.name, collection]))
    this.lists = features.flatMap((feature) => feature.lists ?? [])
    this.nodes = features.flatMap((feature) => feature.nodes ?? [])
    this.commands = gather(features.map((feature) => feature.commands))
    this.routes = gather(features.map((feature) => feature.routes))
    this.openRoutes = gather(features.map((feature) => feature.openRoutes))
    this.doors = new Map(features.flatMap((feature) => Object.entries(feature.doors ?? {})))
    this.records = features.flatMap((feature) => Object.entries(feature.records ?? {}))
  }
}
