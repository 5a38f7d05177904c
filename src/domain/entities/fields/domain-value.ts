import angular from 'angular'
import { serverNow } from '~/core-utilities/server-time'
import type { FieldRecord } from '~/domain/entities/field-record'
import { type Conflict, isOwn } from '~/domain/merge-edit'
import { isServerTimestamp } from '~/platform/realtime-database'
import type { HeldConstraint } from './constraints'
import { kindOf } from './field-kinds'

interface FieldConflict extends Conflict<unknown> {
  /** The edit changes what others have stored, or gives way to it. */
  settle(side: keyof Conflict<unknown>): void
}

/** One field of one instance: what the database holds, and what a screen has made of it since. */
export class DomainValue {
  /** The pending edit. */
  value: unknown = null
  originalValue: unknown = null
  $$dirty = false
  /** Tells an edit that equals the stored value from none: the stored value may change under it. */
  private isEdited = false
  /** What was stored when the edit began. */
  private baseValue: unknown = null
  /** How many writes of the field are on their way. */
  private writes = 0
  /** What went out without a reply. It may be stored all the same. */
  private sent: unknown[] = []
  private readonly kind

  constructor(
    readonly name: string,
    readonly constraint: HeldConstraint,
    readonly $$parent: FieldRecord,
  ) {
    this.kind = kindOf(constraint)
  }

  /** What counts at present, as it is held. */
  get current() {
    return this.$$dirty ? this.value : this.originalValue
  }

  read() {
    return this.kind.read(this.current, this.constraint, this.$$parent)
  }

  assign(value: unknown) {
    this.edit(this.kind.toEdit(value, this.constraint))
  }

  /** Takes an edit that already has the form in which it is held. */
  edit(value: unknown) {
    if (!this.isEdited) this.baseValue = this.originalValue
    this.value = value
    this.isEdited = true
    this.$$dirty = this.isToWrite()
  }

  revert() {
    this.value = null
    this.isEdited = false
    this.$$dirty = false
  }

  /** Gives what takes up the edit again, as it was begun, after it was reverted. */
  holdEdit() {
    const { isEdited, value, baseValue } = this
    return () => {
      Object.assign(this, { isEdited, value, baseValue })
      this.$$dirty = this.isToWrite()
    }
  }

  /** Takes what the database holds; a pending edit stays. */
  hydrate(data: unknown) {
    this.originalValue = this.kind.fromDatabase(data, this.constraint, this.$$parent)
    const { originalValue: theirs, sent, writes } = this
    // Most likely it is what is being written here.
    if (writes || isOwn({ theirs, sent }, (one, other) => !this.differ(one, other)))
      this.baseValue = this.originalValue
  }

  /** What the member has entered and what others have stored meanwhile, if these differ. */
  getConflict(): FieldConflict | undefined {
    const { kind, constraint, $$parent, value, baseValue, originalValue } = this
    const isConflict =
      this.$$dirty && this.differ(originalValue, baseValue) && this.differ(value, originalValue)
    const read = (held: unknown) => kind.read(held, constraint, $$parent)
    const settle = (side: keyof Conflict<unknown>) => {
      if (side === 'theirs') this.revert()
      // What is stored by now the member may not have seen.
      else this.baseValue = originalValue
    }
    return isConflict ? { mine: read(value), theirs: read(originalValue), settle } : undefined
  }

  /** Two dates of one moment are two objects. */
  private differ(one: unknown, other: unknown) {
    return this.kind.differs(one, other) && !angular.equals(one, other)
  }

  isDirty() {
    return this.$$dirty
  }

  serialize() {
    return this.kind.toDatabase(this.current, this.constraint, this.$$parent)
  }

  /** Begins a write: gives the edit as it is sent now, whose data a screen may go on changing. */
  takeEdit() {
    this.writes += 1
    const edit = this.constraint.type.endsWith('JSON') ? angular.copy(this.value) : this.value
    this.sent.push(edit)
    return edit
  }

  /** Makes a written edit the stored value. What was entered since it was taken stays an edit. */
  commit(written: unknown) {
    const isUnchanged = !this.isEdited || !this.kind.differs(this.value, written)
    this.writes -= 1
    this.sent = []
    this.originalValue = isServerTimestamp(written) ? new Date(serverNow()) : written
    this.baseValue = this.originalValue
    if (isUnchanged) this.revert()
    else this.$$dirty = true
  }

  /** The write was refused: what was entered is still to be written. */
  keepEdit() {
    this.writes -= 1
    this.$$dirty = this.isToWrite()
  }

  /** While a write is on its way, the stored value may show it already, and yet go back. */
  private isToWrite() {
    return this.isEdited && (this.writes > 0 || this.kind.differs(this.value, this.originalValue))
  }

  toString() {
    return `[name: ${this.name}, isDirty: ${this.$$dirty}, value: ${this.value}, originalValue: ${this.originalValue}]`
  }
}
