// biome-ignore-all lint/complexity/noThisInStatic: these operations run on the class that inherits them
import type angular from 'angular'
import { map, type Observable } from 'rxjs'
import { GONE } from '~/core-utilities/failures'
import type { Filter, FirebaseListener } from '~/domain/realtime'
import type { SaveArguments } from '~/domain/validation/hooks'
import { FieldRecord } from './field-record'
import type { EntityRecords } from './records/entity-records'
import { save } from './records/save'

export interface EntityFactory<Instance> {
  /** A new record, not stored yet, or the instance of the stored record whose `$id` is given. */
  create(data?: object, listener?: FirebaseListener | null): Instance
  instantiate(data: object, listener?: FirebaseListener | null): Instance
}

export type DomainInstance = AbstractDomainClass

/** An entity class as the framework knows it. */
export type DomainClass = Omit<typeof AbstractDomainClass, '$get'> & {
  new (data?: object): DomainInstance
  $get(id: string, forceFetch?: boolean): angular.IPromise<DomainInstance | null>
}

/** The class that an inherited operation runs on. */
type Built<Instance> = Pick<DomainClass, '$$records' | '$$services' | 'COLLECTION'> & {
  new (data?: object): Instance
}

/**
 * The base of all entity classes. An instance stands for one record at `<collection>/<id>`: there is
 * one for each record, and while it is bound it follows the database.
 */
export abstract class AbstractDomainClass<
  FieldName extends string = string,
  LinkName extends string = string,
> extends FieldRecord<FieldName, LinkName> {
  static override readonly $$hidden = { $$listener: null }
  declare static readonly $factory: EntityFactory<DomainInstance>
  declare static readonly $$records: EntityRecords<DomainInstance>
  declare static readonly $$autoBind: boolean
  declare static readonly $$deleteEntity?: angular.Injectable<(...services: never[]) => unknown>
  declare readonly COLLECTION: string
  declare readonly $class: DomainClass
  declare $$listener: FirebaseListener | null

  /** Null when there is no such record. Offline, it rejects for a record the device does not hold. */
  static $get<Instance>(this: Built<Instance>, id: string, forceFetch?: boolean) {
    return this.$$records.get(id, forceFetch) as angular.IPromise<Instance | null>
  }

  /** All records of the collection, live, or those whose ids the filters name. */
  static $list<Instance>(
    this: Built<Instance>,
    { filter, filters }: { filter?: Filter; filters?: readonly Filter[] } = {},
  ) {
    const { COLLECTION, $$records, $$services } = this
    return new $$services.LiveObject<Instance>({
      path: COLLECTION,
      factory: $$records,
      factoryMethodName: 'create',
      filters: filter ? [filter] : filters,
    })
  }

  /** Has the server delete the record; the instance goes when the record has gone. */
  static $remove(id: string) {
    const { $$records, $$services, $$deleteEntity, COLLECTION } = this
    $$records.path(id)
    $$records.forget(id)
    return $$services.$domain.$$deleteEntity({ id, collection: COLLECTION }, $$deleteEntity)
  }

  /** The stored record now and after every change, with its id; null while there is none. */
  static observe(id: string): Observable<Record<string, unknown> | null> {
    const { $$records, COLLECTION } = this
    const events = $$records.reference(id).observe('value')
    return events.pipe(
      map((snapshot) =>
        snapshot.exists() ? { ...(snapshot.val() as object), id, collection: COLLECTION } : null,
      ),
    )
  }

  /**
   * Validates the instance and writes its changed fields. Rejects with `$errors`, or with what the
   * database says; what was entered stays until it is written.
   */
  $save(args?: SaveArguments): angular.IPromise<null> {
    return this.$class.$$services.promise(() => save(this, args))
  }

  $delete(): angular.IPromise<unknown> {
    const { $$services } = this.$class
    return this.$isPersisted() ? this.$class.$remove(this.$id) : $$services.$q.resolve(null)
  }

  $isDirty() {
    return this.$$values.$isDirty()
  }

  $isPersisted() {
    return this.$$persisted
  }

  /** The record was deleted, here or elsewhere. */
  $isGone() {
    return this.$$isGone
  }

  $isBound() {
    return this.$$listener?.isActive() ?? false
  }

  /** Has the instance follow its record. */
  $bind() {
    if (this.$$listener) this.$$listener.resume()
    else this.$class.$$records.follow(this)
  }

  /** False when there was nothing to pause. */
  $unbind() {
    this.$$listener?.pause()
    return Boolean(this.$$listener)
  }

  /** Forgets an instance whose record is gone. */
  $destroy() {
    this.$$isGone = true
    this.$errors.$setReason(GONE.code)
    this.$class.$$services.cache.remove(this.$class.COLLECTION, this.$id)
    this.$$values.$update(null)
    this.$$listener?.destroy()
  }

  override toString(): string {
    return `${this.$class.$name}:${this.$id}`
  }
}
