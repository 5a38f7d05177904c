import type { DomainInstance } from '~/domain/entities/abstract-domain-class'

/** What every field may say about itself. */
interface Rules<Value> {
  /** Lets the field stay empty. */
  nullable?: boolean
  inList?: readonly Value[]
  notEqual?: Value
  /** Gives true, or what is wrong: a message key, field errors, or anything else for the default text. */
  validator?(value: Value, instance?: unknown): unknown
  /** The value of a new instance; a function is called with it, an object is copied. */
  defaultValue?: unknown
}

type Bounds = readonly [low: number, high: number]

export interface TextConstraint extends Rules<string> {
  type: 'string' | 'email'
  /** Whether the empty text passes; without it, it passes when the field is nullable. */
  blank?: boolean
  /** The least and the greatest length. */
  size?: Bounds
  /** The property editor shows several lines, or on a phone the keyboard for such a text. */
  widget?: 'textarea' | 'tel' | 'email'
  /** Limits of the property editor's input alone. */
  minSize?: number
  maxSize?: number
}

export interface CodedTextConstraint extends Rules<string> {
  type: 'URL' | 'creditCard'
}

export interface BooleanConstraint extends Rules<boolean> {
  type: 'boolean'
}

export interface NumberConstraint extends Rules<number> {
  type: 'number'
  min?: number
  max?: number
  size?: Bounds
  range?: Bounds
}

export interface DateConstraint extends Rules<Date> {
  type: 'Date'
  min?: Date
  max?: Date
}

export interface JsonConstraint extends Rules<unknown> {
  type: 'JSON'
  /** Whether the empty object passes. */
  blank?: boolean
  /** Stored as text, where the database must not look into the data. */
  stringify?: boolean
  hydrator?(text: string): unknown
  serializer?(data: never): unknown
}

export interface GeoJsonConstraint extends Rules<unknown> {
  type: 'GeoJSON'
}

/** A field that names another record. "Domain" reads as the record itself, "DomainLink" as its link. */
export interface LinkConstraint extends Rules<unknown> {
  type: 'Domain' | 'DomainLink'
  /** The linked class by its registered name; without it the link may lead into any collection. */
  domainClass?: string
  /** Stores the bare id, as the class already names the collection. */
  simpleLink?: boolean
}

/** A record of another class under the same id, made when it is first asked for. */
export interface LinkedDocumentConstraint {
  type: 'LinkedDocument'
  domainClass: string
}

/** A list of links to other records, kept beside the record and not in it. */
export interface CollectionConstraint {
  type: 'DomainCollection'
  domainClass: string
  /** The class of the records on the links themselves. */
  relationClass?: string
  /** The linked record's field that points back here; saving that record keeps this list in step. */
  link?: string
  /** A flag of the linked record: only records that carry it are listed. */
  onlyWhen?: string
  /** The stored name, where it is not the field's own name with dashes. */
  listName?: string
}

export interface NestedDocument {
  $update(data: unknown): void
  $loaded(): PromiseLike<unknown>
  $serialize(): unknown
  $$write(): void
  $revert(): void
  $isDirty(): boolean
  $validate(): boolean
  $hasErrors(): boolean
  $errors: { toArray(): unknown[][] }
}

export interface NestedDocumentConstraint {
  type: 'NestedDocument'
  nestedDocumentClass: new (owner: DomainInstance, data: unknown, name: string) => NestedDocument
}

export type Constraint =
  | TextConstraint
  | CodedTextConstraint
  | BooleanConstraint
  | NumberConstraint
  | DateConstraint
  | JsonConstraint
  | GeoJsonConstraint
  | LinkConstraint
  | LinkedDocumentConstraint
  | CollectionConstraint
  | NestedDocumentConstraint

export type FieldType = Constraint['type']
export type Fields = Readonly<Record<string, Constraint>>

/** Data whose shape only the feature knows, as in `answers: json<Answer[]>({ stringify: true })`. */
export const json = <Data>(rules: Omit<JsonConstraint, 'type'> = {}) =>
  ({ type: 'JSON', ...rules }) as JsonConstraint & { readonly data?: Data }
