import type angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'
import type { FieldRecord } from '~/domain/entities/field-record'
import { SERVER_TIMESTAMP } from '~/platform/realtime-database'
import type { HeldConstraint } from './constraints'
import { DomainValue } from './domain-value'
import { toLink } from './link-forms'
import { NestedValue } from './nested-value'

/** The typed values of one instance: one for each field that its record stores. */
export class DomainValues {
  private readonly values: Record<string, DomainValue> = {}

  constructor(private readonly $$parent: FieldRecord) {}

  $defineValue(name: string, constraint: HeldConstraint) {
    const Value = constraint.type === 'NestedDocument' ? NestedValue : DomainValue
    this.values[name] = new Value(name, constraint, this.$$parent)
  }

  $value(name: string) {
    return this.values[name] as DomainValue
  }

  /** Takes a record of the database; what it lacks is stored no more. Pending edits stay. */
  $update(data: unknown) {
    const record = (isRecord(data) ? data : {}) as Record<string, unknown>
    for (const value of this.all()) value.hydrate(record[value.name] ?? null)
    for (const name of Object.keys(record))
      if (!Object.hasOwn(this.values, name)) this.copyMember(name, record[name])
  }

  /** Resolves when every linked record and nested document is there. */
  $loaded(): angular.IPromise<unknown> {
    const { $q, linked, report } = this.$$parent.$class.$$services
    const loads = this.all().map(({ current, constraint }) => {
      if (constraint.type === 'NestedDocument')
        return (current as { $loaded(): PromiseLike<unknown> } | null)?.$loaded()
      const link = constraint.type === 'Domain' && toLink(current, constraint)
      if (!link) return null
      return linked.load(link).catch((error) => {
        report(error, `Failed to retrieve collection:${link.collection}, id:${link.id}`)
        throw error
      })
    })
    return $q.all(loads.filter(Boolean))
  }

  $isDirty() {
    return this.all().some((value) => value.isDirty())
  }

  /** The changed fields in the form of the database, or all of them. */
  $serialize(includeAll = false) {
    const included = this.all().filter((value) => includeAll || value.isDirty())
    return Object.fromEntries(included.map((value) => [value.name, value.serialize()]))
  }

  /**
   * Has the changed fields written, and makes them the stored values once that is confirmed. What is
   * entered meanwhile stays an edit, and so does everything when the write is refused.
   */
  async $write(send: (record: Record<string, unknown>) => PromiseLike<unknown>) {
    const dirty = this.all().filter((value) => value.isDirty())
    const record = this.$serialize()
    const edits = dirty.map((value) => [value, value.takeEdit()] as const)
    try {
      await send(record)
    } catch (error) {
      for (const value of dirty) value.keepEdit()
      throw error
    }
    for (const [value, edit] of edits) value.commit(edit)
  }

  /** The edits of fields that have been stored anew since they were begun. */
  $conflicts() {
    return this.all().flatMap((value) => {
      const conflict = value.getConflict()
      return conflict ? [{ name: value.name, ...conflict }] : []
    })
  }

  $revert(name?: string) {
    for (const value of name === undefined ? this.all() : [this.$value(name)]) value?.revert()
  }

  /** Gives what takes up all edits again after they were reverted. What was entered since stays. */
  $holdEdits() {
    const held = this.all().map((value) => [value, value.holdEdit()] as const)
    return () => {
      for (const [value, takeUp] of held) if (!value.isDirty()) takeUp()
    }
  }

  /** Notes when a record was made and last changed, by the clock of the database. */
  $updateAccountingValues() {
    const { dateCreated, lastUpdated } = this.values
    if (dateCreated?.constraint.type === 'Date' && !dateCreated.originalValue)
      dateCreated.edit(SERVER_TIMESTAMP)
    if (lastUpdated?.constraint.type === 'Date' && this.$isDirty())
      lastUpdated.edit(SERVER_TIMESTAMP)
  }

  private all() {
    return Object.values(this.values)
  }

  /**
   * Members that no field declares arrive as they are, `$id` among them. A stored record must not
   * replace an operation of its class.
   */
  private copyMember(name: string, value: unknown) {
    if (!(name in Object.getPrototypeOf(this.$$parent))) Reflect.set(this.$$parent, name, value)
  }
}
