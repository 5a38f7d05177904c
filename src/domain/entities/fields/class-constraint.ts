import type { DomainClass } from '~/domain/entities/abstract-domain-class'
import type { DomainCollection } from '~/domain/entities/lists/link-collection'
import type { Constraint, FieldType } from './constraint'

type KeysOfUnion<Union> = Union extends unknown ? keyof Union : never
type RuleOf<Union, Key extends PropertyKey> = Union extends { [K in Key]?: infer Rule }
  ? Rule
  : never

/**
 * A constraint as its class holds it: any rule may be there, and the name of a linked class gives way
 * to the class itself once all classes are built.
 */
export type ClassConstraint = {
  [Key in Exclude<KeysOfUnion<Constraint>, 'type' | 'domainClass'>]?: RuleOf<Constraint, Key>
} & {
  type: FieldType
  domainClass?: string | DomainClass
  collectionClass?: DomainCollection
}
