// biome-ignore-all lint/complexity/noThisInStatic: these operations run on the class that inherits them
import type angular from 'angular'
import type { Filter } from '~/domain/realtime'
import type { SaveArguments } from '~/domain/validation/hooks'
import { FieldRecord } from './field-record'
import { entryPath, relationPath } from './lists/relation-path'
import type { RelationRecords } from './records/relation-records'

/** Where a relation stands: the linked record's id, then its owner's id and collection, and the list. */
export type RelationAddress = [
  id: string,
  collectionId: string,
  collectionName: string,
  linkCollectionName: string,
]

export type RelationInstance = AbstractRelationClass

/** A relation class as the framework knows it. */
export type RelationClass = Omit<typeof AbstractRelationClass, never> & {
  new (data?: object): RelationInstance
}

/** The class that an inherited operation runs on. */
type Built<Instance> = Pick<RelationClass, '$$records' | '$$services'> & {
  new (data?: object): Instance
}

/**
 * The base of all relation classes. An instance stands for the data of one link: it is stored in a
 * link list of the owner, under the id of the linked record.
 */
export abstract class AbstractRelationClass<
  FieldName extends string = string,
  LinkName extends string = string,
> extends FieldRecord<FieldName, LinkName> {
  static override readonly $$hidden = {
    $collectionId: null,
    $collectionName: null,
    $linkCollectionName: null,
  }

  declare static readonly $factory: { create(data?: object): RelationInstance }
  declare static readonly $$records: RelationRecords
  declare readonly $class: RelationClass
  declare $collectionId: string | null
  declare $collectionName: string | null
  declare $linkCollectionName: string | null

  /** Null when the record is not in the list. */
  static $get<Instance>(this: Built<Instance>, ...address: RelationAddress) {
    const { $$records, $$services } = this
    const read = $$services.promise(() => $$records.read(...address))
    return read as angular.IPromise<Instance | null>
  }

  /** All relations of one list, live; the first argument only keeps the order of the others. */
  static $list<Instance>(
    this: Built<Instance>,
    ...[, collectionId, collectionName, linkCollectionName, params]: [
      ...RelationAddress,
      params?: { filter?: Filter; filters?: readonly Filter[] },
    ]
  ) {
    const { $$records, $$services } = this
    return new $$services.LiveObject<Instance>({
      path: relationPath(collectionName, collectionId, linkCollectionName),
      factory: $$records,
      factoryMethodName: 'create',
      filters: params?.filter ? [params.filter] : params?.filters,
    })
  }

  static $remove(...[id, collectionId, collectionName, linkCollectionName]: RelationAddress) {
    const path = entryPath(collectionName, collectionId, linkCollectionName, id)
    return this.$$services.database.remove(path)
  }

  /** The path of the relation; throws for an instance that does not know its list. */
  $path() {
    const { $collectionName, $collectionId, $linkCollectionName, $id } = this
    const parts = [$collectionName, $collectionId, $linkCollectionName, $id]
    return entryPath(...(parts as Parameters<typeof entryPath>))
  }

  /** Resolves once the record is written; what the after-save hooks do goes on by itself. */
  $save(args: SaveArguments = {}): angular.IPromise<void> {
    const { $$hooks, $$services } = this.$class
    return $$services.promise(async () => {
      await this.$loaded()
      this.$$values.$updateAccountingValues()
      if (!this.$validate()) throw this.$errors
      await $$hooks.run('BeforeSave', this, args)
      const path = this.$path()
      await this.$$values.$write((record) => $$services.database.update(path, record))
      const afterSave = (async () => $$hooks.run('AfterSave', this, args))()
      afterSave.catch((error) => $$services.report(error, `${this.$class.$name}: after-save hook`))
    })
  }

  $delete(args: SaveArguments = {}): angular.IPromise<void> {
    const { $$hooks, $$records, $$services } = this.$class
    return $$services.promise(async () => {
      await $$hooks.run('BeforeDelete', this, args)
      await $$services.database.remove(this.$path())
      await $$hooks.run('AfterDelete', this, args)
      $$records.forget(this)
    })
  }

  /** Nothing follows the record, so there is nothing to end. */
  $destroy() {}
}
