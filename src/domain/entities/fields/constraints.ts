import type { DomainClass } from '~/domain/entities/abstract-domain-class'
import type { FieldRecord, RecordClass } from '~/domain/entities/field-record'
import type { DomainCollection } from '~/domain/entities/lists/link-collection'
import { camelCase } from '~/domain/entities/names'
import type { Constraint, Fields, FieldType } from './declaration'
import { fieldAccessors } from './field-accessors'
import { prepareField } from './field-preparation'
import { DOMAIN_FIELD_TYPES } from './field-types'

type KeysOfUnion<Union> = Union extends unknown ? keyof Union : never
type RuleOf<Union, Key extends PropertyKey> = Union extends { [K in Key]?: infer Rule }
  ? Rule
  : never

/**
 * A constraint as its class holds it: any rule may be there, and the name of a linked class gives way
 * to the class itself once all classes are built.
 */
export type HeldConstraint = {
  [Key in Exclude<KeysOfUnion<Constraint>, 'type' | 'domainClass'>]?: RuleOf<Constraint, Key>
} & {
  type: FieldType
  domainClass?: string | DomainClass
  collectionClass?: DomainCollection
}

type NamedConstraint = readonly [name: string, constraint: HeldConstraint]

/** The declared fields of one class: each constraint stands under the name of its field. */
export class Constraints {
  readonly #class: RecordClass
  readonly #held = new Map<string, HeldConstraint>()
  readonly #accessors: PropertyDescriptorMap = {}
  readonly #stored: NamedConstraint[] = []

  constructor(Class: RecordClass) {
    this.#class = Class
  }

  addConstraints(fields: Fields) {
    for (const [name, constraint] of Object.entries(fields)) this.addConstraint(name, constraint)
  }

  addConstraint(propertyName: string, declared: Constraint) {
    const Class = this.#class
    if (!declared.type)
      throw new Error(
        `Invalid constraint added for class ${Class.$name}. Type must be defined and must be a non empty-string.`,
      )
    const constraint: HeldConstraint = { ...declared }
    const name = declared.type === 'DomainCollection' ? camelCase(propertyName) : propertyName
    Object.defineProperty(this, name, { value: constraint, enumerable: true })
    this.#held.set(name, constraint)
    prepareField(Class, propertyName, constraint)
    const { enumerable } = DOMAIN_FIELD_TYPES[constraint.type]
    const accessors = { ...fieldAccessors(name, constraint), enumerable }
    if (!enumerable) {
      Object.defineProperty(Class.prototype, name, accessors)
      return
    }
    this.#accessors[name] = accessors
    this.#stored.push([name, constraint])
  }

  /** The constraint of a field, if the class declares it. */
  $of(name: string) {
    return this.#held.get(name)
  }

  /** The fields that the records hold, in the order of their declaration. */
  $stored(): readonly NamedConstraint[] {
    return this.#stored
  }

  /** Gives a new instance its fields. */
  $defineFields(instance: FieldRecord) {
    for (const [name, constraint] of this.#stored) instance.$$values.$defineValue(name, constraint)
    Object.defineProperties(instance, this.#accessors)
  }
}
