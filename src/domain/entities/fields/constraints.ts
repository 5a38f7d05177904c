import type { FieldRecord, RecordClass } from '~/domain/entities/field-record'
import { camelCase } from '~/domain/entities/names'
import type { ClassConstraint } from './class-constraint'
import type { Constraint, Fields } from './constraint'
import { fieldAccessors } from './field-accessors'
import { prepareField } from './field-preparation'
import { DOMAIN_FIELD_TYPES } from './field-types'

/** The declared fields of one class: each constraint stands under the name of its field. */
export class Constraints {
  readonly #class: RecordClass
  readonly #accessors: PropertyDescriptorMap = {}
  readonly #stored: [name: string, constraint: ClassConstraint][] = []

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
    const constraint: ClassConstraint = { ...declared }
    const name = declared.type === 'DomainCollection' ? camelCase(propertyName) : propertyName
    Object.defineProperty(this, name, { value: constraint, enumerable: true })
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

  /** The fields that the records hold, in the order of their declaration. */
  $stored(): readonly (readonly [name: string, constraint: ClassConstraint])[] {
    return this.#stored
  }

  /** Gives a new instance its fields. */
  $defineFields(instance: FieldRecord) {
    for (const [name, constraint] of this.#stored) instance.$$values.$defineValue(name, constraint)
    Object.defineProperties(instance, this.#accessors)
  }
}
