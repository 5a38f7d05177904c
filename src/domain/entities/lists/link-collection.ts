import { isRecord } from '~/core-utilities/is-record'
import type { DomainClass, DomainInstance } from '~/domain/entities/abstract-domain-class'
import type { RecordClass } from '~/domain/entities/field-record'
import type { HeldConstraint } from '~/domain/entities/fields/constraints'
import { intercepted } from '~/domain/entities/intercepted'
import { camelCase, capitalize } from '~/domain/entities/names'
import { installOperations } from './link-operations'
import { keepInStep } from './link-upkeep'
import { type Factory, LiveLists } from './live-lists'
import { entryPath, relationPath } from './relation-path'

type Item = string | { $id: string }

/** A stored list comes back as a real list with holes when its keys look like positions. */
const entriesOf = (stored: object) =>
  Object.entries(stored).filter(([, value]) => value !== null && value !== undefined)

/**
 * A list of links that each record of the owner class has. It is kept in the meta tree of the owner's
 * collection: one entry for each linked record, true or the record of a relation class.
 */
export class DomainCollection {
  /** Replaces what the entry held; without a value it becomes true. */
  private static readonly add = intercepted(function (
    this: DomainCollection,
    id: string,
    item: Item,
    value?: unknown,
  ) {
    return this.database.set(this.entry(id, this.toId(item, '$addTo')), value ?? true)
  })

  private static readonly remove = intercepted(function (
    this: DomainCollection,
    id: string,
    item: Item,
  ) {
    return this.database.remove(this.entry(id, this.toId(item, 'removeFrom')))
  })

  /** Names the operations of the list: "TeamTypes" for "team-types". */
  readonly methodStub: string
  readonly addItem = DomainCollection.add
  readonly removeItem = DomainCollection.remove
  private linkClass: DomainClass | null = null
  private relationFactory: Factory | null = null
  private readonly liveLists: LiveLists

  constructor(
    readonly $$class: RecordClass,
    readonly $$listName: string,
    readonly $$config: HeldConstraint,
  ) {
    this.methodStub = camelCase(capitalize($$listName))
    this.liveLists = new LiveLists($$class.$$services.LiveObject)
  }

  /** Finds the linked classes, and gives the owner class and its instances their operations. */
  setUp() {
    const { domainClass, relationClass, link } = this.$$config
    const { $name, $$services } = this.$$class
    this.linkClass = $$services.findClass(domainClass as string)
    if (this.linkClass && typeof this.linkClass !== 'function')
      throw new Error(`LinkClass for Class ${$name} must be a constructor function!`)
    if (relationClass)
      this.relationFactory =
        $$services.findClass<{ $factory: Factory }>(relationClass)?.$factory ?? null
    installOperations(this)
    if (!link || !this.linkClass) return
    if (!this.linkClass.$constraints.$of(link))
      throw new Error(
        `Attempting to bind ${domainClass} to ${$name} but ${domainClass} does not contain property ${link}`,
      )
    keepInStep(this, this.linkClass, link)
  }

  /** The first entry's id, or its record; for an empty list it waits until there is an entry. */
  getFirstRelation(id: string) {
    return this.promise(async () => {
      const list = this.database.firebaseRef(this.path(id))
      const first = await list.range({ limitToFirst: 1 }).once('child_added')
      const key = first.key() as string
      return this.relationFactory ? this.toRelation(key, first.val()) : key
    })
  }

  getFirstItem(id: string) {
    return this.getFirstRelation(id).then((first) =>
      this.linked.$get(isRecord(first) ? (first as DomainInstance).$id : (first as string)),
    )
  }

  /** Null when the record is not in the list. */
  getRelation(id: string, linkId: string) {
    return this.promise(async () => {
      const stored = await this.database.read(this.entry(id, linkId))
      return stored ? this.toRelation(linkId, stored) : null
    })
  }

  getRelationRef(id: string, linkId: string) {
    return this.database.firebaseRef(this.entry(id, linkId))
  }

  /** All entries by the ids of the linked records; null for an empty list. */
  getAllRelations(id: string) {
    return this.readAll(id, (linkId, stored) => this.toRelation(linkId, stored))
  }

  /** All linked records by their ids; null for an empty list. */
  getAllItems(id: string) {
    return this.readAll(id, (linkId) => this.linked.$get(linkId))
  }

  /** The entries, live. */
  getRelations(id: string) {
    return this.liveLists.relations(this.path(id), this.relationFactory)
  }

  /** The linked records, live. */
  getItems(id: string) {
    return this.liveItems(this.path(id))
  }

  /** An entry may itself hold a list of links. */
  getSubLinkRelations(id: string, sublinkId: string) {
    return this.liveLists.relations(this.entry(id, sublinkId), this.relationFactory)
  }

  getSubLinkItems(id: string, sublinkId: string) {
    return this.liveItems(this.entry(id, sublinkId))
  }

  /** Entries can be read and written without it, linked records cannot. */
  private get linked() {
    if (this.linkClass) return this.linkClass
    throw new Error(`${this.$$class.$name}: ${this.$$config.domainClass} is not available`)
  }

  private get database() {
    return this.$$class.$$services.database
  }

  private promise<Result>(work: () => Promise<Result>) {
    return this.$$class.$$services.promise(work)
  }

  private path(id: string) {
    return relationPath(this.$$class.COLLECTION, id, this.$$listName)
  }

  private entry(id: string, linkId: string) {
    return entryPath(this.$$class.COLLECTION, id, this.$$listName, linkId)
  }

  private readAll<Value>(id: string, build: (linkId: string, stored: unknown) => Value) {
    return this.promise(async () => {
      const stored = await this.database.read<object>(this.path(id))
      if (!stored) return null
      const entries = entriesOf(stored).map(async ([key, value]) => [key, await build(key, value)])
      return Object.fromEntries(await Promise.all(entries)) as Record<string, Awaited<Value>>
    })
  }

  private liveItems(path: string) {
    const { COLLECTION, $factory } = this.linked
    const source = { collection: COLLECTION, factory: $factory }
    return this.liveLists.items(path, this.relationFactory, source)
  }

  private toId(item: Item, operation: string) {
    const id = isRecord(item) ? item.$id : item
    if (id === null || id === undefined)
      throw new Error(
        `Called ${operation}${this.methodStub} on class ${this.$$class.$name} with null foreignId!`,
      )
    return id
  }

  private toRelation(linkId: string, stored: unknown) {
    if (!this.relationFactory) return stored
    return this.relationFactory.create({ ...(isRecord(stored) ? stored : {}), $id: linkId })
  }
}
