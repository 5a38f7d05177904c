import type { DomainClass, DomainInstance } from '~/domain/entities/abstract-domain-class'
import { toLink } from '~/domain/entities/fields/link-forms'
import type { DomainCollection } from './link-collection'

/** What the lists of the owners still need so that they agree with a written record. */
interface OwedChange {
  leave: Set<string>
  enter: string | null
  value: unknown
}

/** Whose list names a record: before its pending edits, and with them. */
interface Owners {
  before: string | null
  after: string | null
}

/**
 * Keeps an owner's list in step with the field of the linked records that points back to the owner.
 * A record whose links could not be written owes them: its next save writes them.
 */
export function keepInStep(list: DomainCollection, LinkClass: DomainClass, link: string) {
  const { $$class, $$listName, $$config } = list
  const moves = new WeakMap<DomainInstance, Owners>()
  const owed = new WeakMap<DomainInstance, OwedChange>()

  const ownersOf = ({ $$values }: DomainInstance): Owners => {
    const field = $$values.$value(link)
    const flag = $$config.onlyWhen ? $$values.$value($$config.onlyWhen) : null
    const ownerIn = (held: unknown, isListed: unknown) => {
      const owner = isListed ? toLink(held, field.constraint) : null
      return owner?.collection === $$class.COLLECTION ? owner.id : null
    }
    return {
      before: ownerIn(field.originalValue, flag ? flag.originalValue : true),
      after: ownerIn(field.current, flag ? flag.current : true),
    }
  }

  LinkClass.$doBeforeSave((instance) => {
    const { before, after } = ownersOf(instance)
    // No list can name a record that has never been stored.
    moves.set(instance, { before: instance.$isPersisted() ? before : null, after })
  })

  LinkClass.$doAfterSave(async (instance, args = {}) => {
    const { before, after } = moves.get(instance) ?? { before: null, after: null }
    moves.delete(instance)
    const change = owed.get(instance) ?? { leave: new Set(), enter: null, value: true }
    owed.set(instance, change)
    if (before !== after || $$listName in args) {
      if (before) change.leave.add(before)
      if (change.enter) change.leave.add(change.enter)
      Object.assign(change, { enter: after, value: args[$$listName] || true })
      if (after) change.leave.delete(after)
    }
    const leave = async (ownerId: string) => {
      await list.removeItem(ownerId, instance)
      change.leave.delete(ownerId)
    }
    const enter = async (ownerId: string) => {
      await list.addItem(ownerId, instance, change.value)
      if (change.enter === ownerId) change.enter = null
    }
    await Promise.all([...change.leave].map(leave).concat(change.enter ? enter(change.enter) : []))
  })
}
