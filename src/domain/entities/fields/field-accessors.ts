import type { FieldRecord } from '~/domain/entities/field-record'
import { type DomainCollectionInstance, ofOwner } from '~/domain/entities/lists/link-operations'
import { capitalize } from '~/domain/entities/names'
import type { HeldConstraint } from './constraints'

type Accessors = { get(this: FieldRecord): unknown; set(this: FieldRecord, value: unknown): void }

/** What is worked out when it is read cannot be assigned. */
const ignore = () => {}

function collectionAccessors({ collectionClass }: HeldConstraint): Accessors {
  const instances = new WeakMap<FieldRecord, DomainCollectionInstance>()
  return {
    get() {
      const known = instances.get(this) ?? ofOwner(collectionClass as never, this)
      instances.set(this, known)
      return known
    },
    set: ignore,
  }
}

const documentAccessors = (name: string): Accessors => ({
  get() {
    const operations = this as unknown as Record<string, () => unknown>
    return operations[`$get${capitalize(name)}`]?.()
  },
  set: ignore,
})

/** How the instances of a class show one field. They share the accessors, as there are many. */
export function fieldAccessors(name: string, constraint: HeldConstraint): Accessors {
  if (constraint.type === 'DomainCollection') return collectionAccessors(constraint)
  if (constraint.type === 'LinkedDocument') return documentAccessors(name)
  return {
    get() {
      return this.$$values.$value(name).read()
    },
    set(value) {
      this.$$values.$value(name).assign(value)
    },
  }
}
