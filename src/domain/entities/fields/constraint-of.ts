import type { RecordClass } from '~/domain/entities/field-record'
import type { ClassConstraint } from './class-constraint'

/** The constraint of a field, if the class declares it. */
export const constraintOf = ({ $constraints }: RecordClass, name: string) =>
  Object.hasOwn($constraints, name)
    ? ($constraints as unknown as Record<string, ClassConstraint>)[name]
    : undefined
