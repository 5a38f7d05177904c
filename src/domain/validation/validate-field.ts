import type { FieldRecord } from '~/domain/entities/field-record'
import type { HeldConstraint } from '~/domain/entities/fields/constraints'
import type { Constraint, NestedDocument } from '~/domain/entities/fields/declaration'
import { validateConstraint } from './domain-validation'

/** Files what is wrong with one field of an instance among the errors of the instance. */
export function validateField(instance: FieldRecord, name: string, constraint: HeldConstraint) {
  // Reading a field of this type would load the linked record, and its link is what counts.
  const value =
    constraint.type === 'Domain'
      ? instance.$getLink(name)
      : (instance as unknown as Record<string, unknown>)[name]
  const errors =
    constraint.type === 'NestedDocument'
      ? nestedErrors(value as NestedDocument | null)
      : validateConstraint(
          value,
          constraint as Constraint,
          [],
          instance.$class.$name,
          name,
          instance,
        )
  instance.$errors.$addErrors(name, errors)
}

function nestedErrors(document: NestedDocument | null) {
  document?.$validate()
  return document?.$hasErrors() ? document.$errors.toArray().flat() : []
}
