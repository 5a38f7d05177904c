import angular from 'angular'
import type { DeviceCache } from '~/core-utilities/persistent-cache'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { EntityServices } from '~/domain/entities/entity-services'
import { FirebaseListener, getRecordCache, isRecordKey, keepRecord } from '~/domain/realtime'
import { digestSoon } from '~/domain/realtime/digest-soon'
import type { DatabaseSnapshot } from '~/platform/realtime-database'

interface EntityClass<Instance> {
  readonly $name: string
  readonly COLLECTION: string
  new (data?: object): Instance
}

type RawRecord = Record<string, unknown> & { $id?: string }

/** Finds, builds and follows the records of one collection, with one instance for each record. */
export class EntityRecords<Instance extends DomainInstance> {
  private readonly reads = new Map<string, angular.IPromise<Instance | null>>()
  private cache?: DeviceCache

  constructor(
    private readonly services: EntityServices,
    private readonly Class: EntityClass<Instance>,
  ) {}

  /** From memory, else from the device, else from the database; null when there is no such record. */
  get(id: string, forceFetch = false): angular.IPromise<Instance | null> {
    const known = this.inMemory(id)
    if (known) return this.services.$q.resolve(known)
    this.path(id)
    // A read begun before the connection was lost goes on until it is back: nobody else waits for it.
    if (!forceFetch && !this.services.connection.online)
      return this.services.promise(() => this.read(id, false))
    const read =
      this.reads.get(id) ??
      this.services.promise(() => this.read(id, true)).finally(() => this.reads.delete(id))
    this.reads.set(id, read)
    return read
  }

  /** A new record under a new key, with its defaults and the given edits. */
  create(data: RawRecord = {}, listener: FirebaseListener | null = null, id?: string): Instance {
    if (data.$id) return this.instantiate(data)
    const instance = this.keep(
      Object.assign(new this.Class(), data),
      id ?? this.services.database.generateKey(),
    )
    instance.$$listener = listener
    return instance
  }

  /** The one instance of a stored record, brought up to date with it. */
  instantiate(data: RawRecord, listener?: FirebaseListener | null): Instance {
    const known = data.$id ? this.inMemory(data.$id) : null
    if (known) {
      known.$update(data)
      known.$$persisted = true
      return known
    }
    const id = data.$id ?? this.services.database.generateKey()
    const instance = this.keep(new this.Class(data), id)
    instance.$$listener = listener ?? null
    instance.$$persisted = Boolean(data.$id)
    if (data.$id && !listener) this.follow(instance)
    return instance
  }

  /** Keeps an instance as its record is in the database, until the record is gone. */
  follow(instance: Instance) {
    const { $id: id } = instance
    instance.$$listener = new FirebaseListener(
      this.reference(id),
      'value',
      (snapshot) => this.receive(id, snapshot),
      null,
      null,
      { id, start: false, retry: true },
    )
    // Known data comes at once, and finds the instance with its listener.
    instance.$$listener.start()
  }

  forget(id: string) {
    this.deviceCache.remove(id)
  }

  /** Refuses an id that would lead to another place in the database. */
  path(id: string) {
    if (!isRecordKey(id)) throw new Error(`${this.Class.$name}: "${id}" is not the id of a record`)
    return [this.Class.COLLECTION, id]
  }

  reference(id: string) {
    return this.services.database.firebaseRef(this.path(id))
  }

  private get deviceCache() {
    const { deviceCaches, database } = this.services
    this.cache ??= getRecordCache(deviceCaches, database.firebaseRef(this.Class.COLLECTION))
    return this.cache
  }

  private inMemory(id: string) {
    return this.services.cache.get(this.Class.COLLECTION, id) as Instance | null
  }

  private keep(instance: Instance, id: string) {
    instance.$id = id
    this.services.cache.put(this.Class.COLLECTION, id, instance)
    return instance
  }

  private async read(id: string, mayAskDatabase: boolean) {
    // The instance whose link is followed here must be in memory first: the records may form a ring.
    await null
    const cached = this.deviceCache.get<object>(id)
    if (cached)
      try {
        return this.build(id, cached)
      } catch (error) {
        this.services.report(
          error,
          `${this.Class.$name}.$get(${id}): instance is in the persistentCache, failed to resolve with error.`,
        )
        throw error
      }
    if (!mayAskDatabase)
      return Promise.reject('AbstractDomainClass.$get Client is offline and retrieval failed')
    const record = await this.services.database.read<object>(this.path(id))
    if (!record) {
      this.forget(id)
      return null
    }
    const instance = this.build(id, record)
    this.deviceCache.put(id, record)
    return instance
  }

  /** The record goes on into the cache, so the instance gets data of its own. */
  private build(id: string, record: object) {
    const instance = this.instantiate({ ...angular.copy(record), $id: id })
    instance.$ref ??= () => this.reference(id)
    return instance
  }

  private receive(id: string, snapshot: DatabaseSnapshot) {
    const instance = this.inMemory(id)
    if (snapshot.exists()) {
      keepRecord(this.deviceCache, id, snapshot.val())
      instance?.$update(snapshot.val())
      if (instance) instance.$$persisted = true
    } else if (!instance || instance.$isPersisted()) {
      instance?.$destroy()
      this.forget(id)
    }
    digestSoon(this.services.$rootScope)
  }
}
