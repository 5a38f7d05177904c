import angular from 'angular'
import type { RecordLink } from '~/core-utilities/links'
import { Emitter } from '~/domain/realtime'
import type { Hooks, RegisterHook } from '~/domain/validation/hooks'
import { validateField } from '~/domain/validation/validate-field'
import { ValidationErrors } from '~/domain/validation/validation-errors'
import type { DatabaseReference } from '~/platform/realtime-database'
import type { DomainInstance } from './abstract-domain-class'
import type { EntityServices } from './entity-services'
import type { Constraints } from './fields/constraints'
import { DomainValues } from './fields/domain-values'
import { holdLink, isSimpleLink, linkedClass, toLink } from './fields/link-forms'
import { hide } from './hide'
import { type DomainLink, isLink } from './links'
import { UpdateSource } from './update-source'

/** What the framework reads of every entity class and relation class. */
export type RecordClass = Pick<
  typeof FieldRecord,
  '$name' | 'COLLECTION' | '$constraints' | '$$hooks' | '$$services' | 'prototype'
>

/**
 * A record with declared fields. Each field is a member that reads and writes its typed value; all
 * else is hidden from whoever enumerates the instance.
 */
export abstract class FieldRecord<
  FieldName extends string = string,
  LinkName extends string = string,
> extends UpdateSource {
  /** The name under which the class is registered as a service. */
  declare static readonly $name: string
  declare static readonly COLLECTION: string
  declare static readonly $constraints: Constraints
  declare static readonly $$hooks: Hooks
  declare static readonly $$services: EntityServices

  // How a feature hangs work on the saves and deletes of a class. What runs before validation runs at
  // least twice in a save, and the checks wait for none of it. Deletes of entities are the server's
  // work and run no hooks.
  declare static readonly $doBeforeValidation: RegisterHook
  declare static readonly $doBeforeSave: RegisterHook
  declare static readonly $doAfterSave: RegisterHook
  declare static readonly $doBeforeDelete: RegisterHook
  declare static readonly $doAfterDelete: RegisterHook

  /** The hidden members of one kind of record, as they begin. */
  static readonly $$hidden: object = {}

  /** The key of the record in its collection or list. */
  declare $id: string
  /** Gives the database reference of the record, once it has been read. */
  declare $ref: (() => DatabaseReference) | null
  declare readonly $class: RecordClass
  declare readonly $errors: ValidationErrors
  declare readonly $$values: DomainValues
  /** Whether the record is known to be in the database. */
  declare $$persisted: boolean
  declare $$isGone: boolean

  /** Without data every field takes its default. */
  constructor(data?: object | null) {
    super()
    hide(this, {
      $id: null,
      $ref: null,
      $class: new.target,
      $errors: new ValidationErrors(),
      $$values: new DomainValues(this),
      $$persisted: false,
      $$isGone: false,
      $$listeners: new Emitter(),
      __$$observe: null,
      ...new.target.$$hidden,
    })
    new.target.$constraints.$defineFields(this)
    if (data) this.$$values.$update(data)
    else
      for (const [name] of new.target.$constraints.$stored())
        this.$$values.$value(name).assign(this.$getDefaultValue(name))
  }

  /** Resolves when the linked records that the fields show are there. */
  $loaded() {
    return this.$$values.$loaded()
  }

  $getDefaultValue(propertyName: string) {
    const defaultValue = this.$class.$constraints.$of(propertyName)?.defaultValue
    if (typeof defaultValue === 'function') return defaultValue(this)
    return angular.copy(defaultValue)
  }

  /** The changed fields in the form of the database, or all of them. */
  $serialize(includeAll = false) {
    return this.$$values.$serialize(includeAll)
  }

  /** Takes a newer record of the database. What a screen has edited stays edited. */
  $update(data: unknown) {
    this.$$values.$update(data)
    this.$$notify('update', this)
  }

  /** Drops the edit of one field, or all edits. */
  $revert(propertyName?: FieldName) {
    if (propertyName && !this.$class.$constraints.$of(propertyName))
      throw new Error(`property "${propertyName}" is not defined on class "${this.$class.$name}"`)
    this.$$values.$revert(propertyName)
  }

  /** What the database holds, whatever has been edited; for a linked record its link. */
  $getOriginalValue(propertyName: FieldName) {
    return this.$$values.$value(propertyName)?.originalValue
  }

  /** Checks every field against its constraint; `$errors` holds what is wrong. A record that has gone has none. */
  $validate() {
    this.$errors.$reset()
    if (this.$$isGone) return false
    // The checks see what a hook does before it returns; they wait for none.
    this.$class.$$hooks.run('BeforeValidation', this).catch(() => {})
    for (const [name, constraint] of this.$class.$constraints.$stored())
      validateField(this, name, constraint)
    return !this.$hasErrors()
  }

  $hasErrors() {
    return this.$errors.$size() > 0
  }

  /** The link that a field holds, whatever form it has; its parts are null when there is none. */
  $getLink(propertyName: LinkName): RecordLink {
    const { current, constraint } = this.linkValue('get', propertyName)
    if (isSimpleLink(constraint))
      return {
        id: (current as string) || null,
        collection: linkedClass(constraint)?.COLLECTION ?? null,
      }
    const { id, collection } = (current ?? {}) as Partial<DomainLink>
    return { id: id ?? null, collection: collection ?? null }
  }

  /** Anything but a whole link leaves the field as it was. */
  $setLink(propertyName: LinkName, link: unknown) {
    const value = this.linkValue('set', propertyName)
    if (isLink(link)) value.edit(holdLink(link, value.constraint))
  }

  $getDomainLink(propertyName: LinkName): angular.IPromise<DomainInstance | null> {
    const { current, constraint } = this.linkValue('get', propertyName)
    const { $domain, $q } = this.$class.$$services
    const link = toLink(current, constraint)
    return link ? $domain.getDomain(link.collection).$get(link.id) : $q.resolve(null)
  }

  $setDomainLink(propertyName: LinkName, instance: DomainInstance | null) {
    this.linkValue('set', propertyName).assign(instance)
  }

  private linkValue(action: 'get' | 'set', propertyName: string) {
    const type = this.$class.$constraints.$of(propertyName)?.type
    const problem = type ? 'a non-link' : 'an undefined'
    if (type !== 'Domain' && type !== 'DomainLink')
      throw new Error(
        `${this.$class.$name}: Attempting to ${action} a domain-link for ${problem} property: ${propertyName}`,
      )
    return this.$$values.$value(propertyName)
  }
}
