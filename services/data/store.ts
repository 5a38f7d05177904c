import type { Journal } from './journal'
import { type Change, Tree, toChange } from './tree'
import { copy, type Value } from './value'

type Writes = Iterable<readonly [path: string, value: unknown]>
type Listener = (changes: Change[]) => void

/** Told of each write inside its transaction, so that what follows from it is stored with it. */
export interface Upkeep {
  /** The record or entry that a path belongs to, if it is one that needs upkeep. */
  recordOf(path: string): string | null
  keep(record: string, before: Value | null, after: Value | null, store: Store): void
  /** Whether a channel's owner still exists. */
  hasOwner(channel: string, store: Store): boolean
}

/**
 * The one place where data changes. A transaction happens whole or not at all: it reaches the
 * journal first and then the listeners, the change channels after the data they speak of.
 */
export class Store {
  private readonly listeners = new Set<Listener>()
  private readonly channels = new Set<string>()
  private readonly sequels = new Map<string, () => void>()
  private outcomes: (() => void)[] = []
  private changes: Change[] | null = null
  private undo: Change[] = []
  private lastStamp = Date.now()
  /** Grows with every single write, and when writes are undone. */
  version = 0
  /** Grows with every transaction. */
  revision = 0

  constructor(
    private readonly tree = new Tree(),
    private readonly journal?: Pick<Journal, 'append'>,
    private readonly upkeep?: Upkeep,
  ) {}

  read(path: string): Value | null {
    return this.tree.get(path)
  }

  write(writes: Writes) {
    this.transaction(() => {
      const records = new Map<string, Value | null>()
      for (const [path, input] of writes) {
        const record = this.upkeep?.recordOf(path)
        if (record && !records.has(record)) records.set(record, copy(this.read(record)))
        this.put(...toChange(path, input, this.read(path)))
      }
      for (const [record, before] of records)
        this.upkeep?.keep(record, before, this.read(record), this)
    })
  }

  /** Lets those who watch a channel know that something behind it changed. */
  touch(channel: string) {
    this.transaction(() => this.channels.add(channel))
  }

  /** Does what follows from several writes once, when all of them stand. */
  afterwards(key: string, work: () => void) {
    this.transaction(() => this.sequels.set(key, work))
  }

  /** Does what nobody could take back: once the transaction is stored, and never if it fails. */
  onceStored(work: () => void) {
    this.transaction(() => this.outcomes.push(work))
  }

  transaction<Result>(work: () => Result): Result {
    if (this.changes) return work()
    this.changes = []
    let batches: Change[][]
    let result: Result
    let outcomes: (() => void)[] = []
    try {
      result = work()
      // They may lead to others, which come last.
      for (const [key, sequel] of this.sequels) {
        this.sequels.delete(key)
        sequel()
      }
      const data = this.changes
      this.changes = []
      for (const channel of this.channels)
        if (this.upkeep?.hasOwner(channel, this) ?? true) this.put(channel, this.stamp())
      batches = [data, this.changes].filter((changes) => changes.length > 0)
      if (batches.length > 0) this.journal?.append(batches.flat())
      outcomes = this.outcomes
    } catch (error) {
      for (const [path, value] of this.undo.reverse()) this.tree.set(path, value)
      this.version++
      throw error
    } finally {
      this.changes = null
      this.undo = []
      this.channels.clear()
      this.sequels.clear()
      this.outcomes = []
    }
    this.revision += batches.length
    for (const changes of batches) for (const listener of this.listeners) listener(changes)
    for (const outcome of outcomes) outcome()
    return result
  }

  /** Listeners hear of a transaction when it is stored; they may not write before they return. */
  listen(listener: Listener) {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  private put(path: string, value: Value | null) {
    this.version++
    this.changes?.push([path, value])
    this.undo.push(this.tree.set(path, value))
  }

  private stamp() {
    this.lastStamp = Math.max(Date.now(), this.lastStamp + 1)
    return this.lastStamp
  }
}
