import type {
  RelationAddress,
  RelationClass,
  RelationInstance,
} from '~/domain/entities/abstract-relation-class'
import { entryPath } from '~/domain/entities/lists/relation-path'

type RelationData = Record<string, unknown>

const ADDRESS = ['$collectionName', '$collectionId', '$linkCollectionName', '$id'] as const

/** Builds the relations of one class, with one instance for each address. */
export class RelationRecords {
  private readonly instances = new Map<string, RelationInstance>()

  constructor(private readonly Class: RelationClass) {}

  /** Data without a whole address, as live lists have it, gives a new instance each time. */
  create(data: RelationData = {}) {
    const path = this.pathIn(data)
    const known = path && this.instances.get(path)
    if (known) {
      known.$update(data)
      return known
    }
    const instance = new this.Class(data)
    if (path) this.instances.set(path, instance)
    return instance
  }

  /** Null when the record is not in the list. */
  async read(...[id, collectionId, collectionName, linkCollectionName]: RelationAddress) {
    const { database } = this.Class.$$services
    const path = entryPath(collectionName, collectionId, linkCollectionName, id)
    const stored = await database.read(path)
    if (stored === null) return null
    const address = {
      $id: id,
      $collectionId: collectionId,
      $collectionName: collectionName,
      $linkCollectionName: linkCollectionName,
    }
    const instance = this.create({ ...(stored as object), ...address })
    instance.$ref ??= () => database.firebaseRef(path)
    return instance
  }

  forget(instance: RelationInstance) {
    this.instances.delete(instance.$path())
  }

  private pathIn(data: object) {
    const parts = ADDRESS.map((part) => (data as RelationData)[part])
    return parts.every(Boolean) ? entryPath(...(parts as Parameters<typeof entryPath>)) : null
  }
}
