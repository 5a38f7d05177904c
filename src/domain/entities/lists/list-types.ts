/*
 * Derives the signatures of the list operations from the declared fields, for a class and for its
 * instances alike. `Owner` makes the difference: `[id: string]` puts the owner's id first, an
 * empty tuple leaves it out. The names are computed here separately from those that are installed
 * at run time, so a change to either has to be made in both.
 */
import type { IPromise } from 'angular'
import type { InstanceNamed, Linked, ListName } from '~/domain/entities/fields/field-values'
import type { LiveObject } from '~/domain/realtime'
import type { DatabaseReference } from '~/platform/realtime-database'

/**
 * Without a relation class an entry is whatever was stored, often just true.
 */
type Relation<Field> = Field extends { relationClass: infer Name } ? InstanceNamed<Name> : unknown

/** The name of a list within the names of its operations. */
type Stub<Name> = Name extends `${infer Word}-${infer Rest}`
  ? `${Capitalize<Word>}${Stub<Rest>}`
  : Name extends string
    ? Capitalize<Name>
    : never
/**
 * A `listName` of its own wins over the field's name: "shy-players" splits into "shy" and
 * "players" and gives "ShyPlayers".
 */
type StubOf<F, Name extends keyof F> = Stub<F[Name] extends { listName: infer Own } ? Own : Name>

type Item = string | { $id: string }

/** The operations of every declared list. Those of the class take the owner's id first. */
export type ListOperations<F, Owner extends [id?: string]> = {
  [Name in ListName<F> as `$getFirst${StubOf<F, Name>}Relation`]: (
    ...owner: Owner
  ) => IPromise<Relation<F[Name]>>
} & {
  [Name in ListName<F> as `$getFirst${StubOf<F, Name>}Item`]: (
    ...owner: Owner
  ) => IPromise<Linked<F[Name]> | null>
} & {
  [Name in ListName<F> as `$get${StubOf<F, Name>}Relation`]: (
    ...given: [...Owner, linkId: string]
  ) => IPromise<Relation<F[Name]> | null>
} & {
  [Name in ListName<F> as `$get${StubOf<F, Name>}RelationRef`]: (
    ...given: [...Owner, linkId: string]
  ) => DatabaseReference
} & {
  [Name in ListName<F> as `$getAll${StubOf<F, Name>}Relations`]: (
    ...owner: Owner
  ) => IPromise<Record<string, Relation<F[Name]>> | null>
} & {
  [Name in ListName<F> as `$get${StubOf<F, Name>}Relations`]: (
    ...owner: Owner
  ) => LiveObject<Relation<F[Name]>>
} & {
  [Name in ListName<F> as `$get${StubOf<F, Name>}List`]: (
    ...owner: Owner
  ) => LiveObject<Linked<F[Name]>>
} & {
  /**
   * The outer null means an empty list, the inner one a single linked record that yields nothing.
   */
  [Name in ListName<F> as `$getAll${StubOf<F, Name>}List`]: (
    ...owner: Owner
  ) => IPromise<Record<string, Linked<F[Name]> | null> | null>
} & {
  [Name in ListName<F> as `$addTo${StubOf<F, Name>}`]: (
    ...given: [...Owner, item: Item, value?: unknown]
  ) => IPromise<void>
} & {
  [Name in ListName<F> as `$removeFrom${StubOf<F, Name>}`]: (
    ...given: [...Owner, item: Item]
  ) => IPromise<void>
}
