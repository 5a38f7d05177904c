import type { FirebaseObjectConfig, LiveObject } from '~/domain/realtime'
import type { Services } from '~/platform/services'

/** What builds the records of a list, for an entity class or a relation class. */
export interface Factory {
  create(record: object): unknown
}

/** Where the records of a list are, and how they are built. */
interface LinkedSource {
  collection: string
  factory: Factory
}

/**
 * The live lists of one link collection, by their paths. Screens share them: they are kept for as
 * long as the page lives, and a screen ends only its own binding or stream.
 */
export class LiveLists {
  private readonly lists = new Map<string, LiveObject>()

  constructor(private readonly LiveObject: Services['FirebaseObjectFactory']) {}

  /** The entries of the list at a path; without a factory they are the stored values. */
  relations(path: string, factory: Factory | null) {
    return this.list(`relations of ${path}`, () => ({
      path,
      factory: factory ?? undefined,
      factoryMethodName: 'create',
    }))
  }

  /** The linked records whose ids are in the list at a path. */
  items(path: string, relationFactory: Factory | null, { collection, factory }: LinkedSource) {
    return this.list(`items of ${path}`, () => ({
      path: collection,
      factory,
      factoryMethodName: 'create',
      filters: [this.relations(path, relationFactory)],
    }))
  }

  private list(name: string, configure: () => FirebaseObjectConfig) {
    const list = this.lists.get(name) ?? new this.LiveObject(configure())
    this.lists.set(name, list)
    return list
  }
}
