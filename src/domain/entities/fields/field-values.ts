/*
 * Derives the TypeScript shape of an instance from the declaration of its fields, with no effect
 * at run time. Names are first sorted by field type into stored fields, lists and linked
 * documents. FieldValues then gives each group its own members, and Held and Value decide what a
 * stored field reads as.
 */
import type { IPromise } from 'angular'
import type { DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { DomainLink } from '~/domain/entities/links'
import type { DomainCollectionInstance } from '~/domain/entities/lists/link-operations'
import type { FieldError } from '~/domain/validation/field-error'
import type { Services } from '~/platform/services'

// What a declaration says about the types of its fields, for those who read and write them.

export type InstanceOf<Class> = Class extends abstract new (
  ...given: never
) => infer Instance
  ? Instance
  : never

/** The instances of a class by its registered name; until that is typed, what all entities share. */
export type InstanceNamed<Name> = Name extends keyof Services
  ? InstanceOf<Services[Name]>
  : DomainInstance

export type Linked<Field> = Field extends { domainClass: infer Name }
  ? InstanceNamed<Name>
  : DomainInstance

interface PlainValues {
  string: string
  email: string
  URL: string
  creditCard: string
  number: number
  boolean: boolean
  Date: Date
  GeoJSON: unknown
  NestedDocument: unknown
}

/**
 * The order of the cases matters: a list of allowed values wins over the type, so a string field
 * with inList ['a', 'b'] is 'a' | 'b' where the literals are kept. A Domain field includes null
 * even if not nullable, as its record may not be there yet.
 */
type Held<Field> = Field extends { inList: readonly (infer Listed)[] }
  ? Listed
  : Field extends { type: 'JSON' }
    ? Field extends { data?: infer Data }
      ? Data
      : unknown
    : Field extends { type: 'Domain' }
      ? Linked<Field> | null
      : Field extends { type: 'DomainLink' }
        ? Field extends { simpleLink: true }
          ? string
          : DomainLink
        : Field extends { type: keyof PlainValues }
          ? PlainValues[Field['type']]
          : never

type Value<Field> = Field extends { nullable: true } ? Held<Field> | null | undefined : Held<Field>

/**
 * Keeps a name when its type overlaps the wanted one: 'Domain' & ('Domain' | 'DomainLink') is
 * 'Domain' and stays, while 'string' & 'Domain' is never and drops out.
 */
type NamesOfType<F, Type> = {
  [Name in keyof F]: F[Name] extends { type: infer Own }
    ? [Own & Type] extends [never]
      ? never
      : Name
    : never
}[keyof F] &
  string

export type ListName<F> = NamesOfType<F, 'DomainCollection'>
export type DocumentName<F> = NamesOfType<F, 'LinkedDocument'>
export type LinkName<F> = NamesOfType<F, 'Domain' | 'DomainLink'>

type StoredName<F> = Exclude<keyof F, ListName<F> | DocumentName<F>>
type ListedName<F> = {
  [Name in keyof F]: F[Name] extends { inList: unknown } ? Name : never
}[keyof F] &
  string

export type FieldValues<F> = {
  -readonly [Name in StoredName<F>]: Value<F[Name]>
} & {
  /**
   * Readonly because the accessors of lists and linked documents ignore assignment.
   */
  readonly [Name in ListName<F>]: DomainCollectionInstance
} & {
  readonly [Name in DocumentName<F>]: IPromise<Linked<F[Name]>>
} & {
  [Name in DocumentName<F> as `$${'get' | 'create'}${Capitalize<Name>}`]: () => IPromise<
    Linked<F[Name]>
  >
} & ListTests<F> & { readonly $errors: { readonly [Name in keyof F]?: readonly FieldError[] } }

/** Each field with a list of allowed values has a test for it, on the class too. */
export type ListTests<F> = {
  /**
   * The name goes in uncapitalized, unlike in the $get and $create methods: kind gives
   * $kindHasInList.
   */
  [Name in ListedName<F> as `$${Name}HasInList`]: (value: unknown) => boolean
}
