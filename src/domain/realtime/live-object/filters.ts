/*
 * Brings the kinds of filter under one KeySource, so that whoever follows keys can list them, test
 * one and hear of changes without knowing where they come from. toKeySource picks the adapter by
 * the methods that a filter offers, not by its class. The adapter's follow then passes keys to the
 * caller's events until the function it returned is called.
 */
import { isRecord } from '~/core-utilities/is-record'
import { isRecordKey } from '~/domain/realtime/keys'
import type { ObservableArray } from '~/domain/realtime/observable-array'
import { ObservableArrayListener } from '~/domain/realtime/observable-array-listener'
import { FirebaseObjectListener } from './object-listener'
import type { LiveObject } from './types'

/** Names the children that a live object follows: by its own children's keys or by its elements. */
export type Filter = LiveObject | ObservableArray<string> | readonly string[]

interface KeyEvents {
  /** The filter as a whole has changed. */
  onValue(): void
  onAdded(key: string): void
  onRemoved(key: string): void
  /** The database knows no key. */
  onNone(): void
}

/** One face for the three kinds of filter. */
export interface KeySource {
  keys(): string[]
  has(key: string): boolean
  /** Tells the present keys first; gives what ends it. */
  follow(events: KeyEvents): () => void
}

const offers = (value: unknown, ...names: string[]) =>
  isRecord(value) &&
  names.every((name) => typeof (value as Record<string, unknown>)[name] === 'function')

const fromLiveObject = (filter: LiveObject): KeySource => {
  const children = filter as unknown as Record<string, unknown>
  // Inherited methods such as $on do not pass for keys, as they are not own properties. A child
  // whose value is 0 or false still counts; null and undefined do not.
  const has = (key: string) => Object.hasOwn(children, key) && (children[key] ?? null) !== null
  return {
    has,
    keys: () => Object.keys(children).filter(has),
    follow({ onValue, onRemoved, onNone }) {
      const listeners = [
        new FirebaseObjectListener(filter, 'value', onValue),
        new FirebaseObjectListener(filter, 'child_removed', (_child, key) => onRemoved(key)),
      ]
      // The size is read after the database has told, since a filter that is still loading is
      // empty too and would wrongly count as naming nothing.
      filter.$told().then(() => filter.$size() || onNone())
      return () => {
        for (const listener of listeners) listener.destroy()
      }
    },
  }
}

const fromObservableArray = (filter: ObservableArray<string>): KeySource => ({
  has: (key) => filter.indexOf(key) >= 0,
  keys: () => filter.filter(isRecordKey),
  follow({ onAdded, onRemoved }) {
    const listeners = [
      new ObservableArrayListener(filter, 'element_added', onAdded),
      new ObservableArrayListener(filter, 'element_updated', (key, previous) => {
        // Replacing "a" by "c" is told as the removal of "a" and then the addition of "c".
        onRemoved(previous)
        onAdded(key)
      }),
      new ObservableArrayListener(filter, 'element_removed', onRemoved),
    ]
    return () => {
      for (const listener of listeners) listener.destroy()
    }
  },
})

const fromArray = (filter: readonly string[]): KeySource => ({
  has: (key) => filter.includes(key),
  keys: () => filter.filter(isRecordKey),
  follow({ onAdded }) {
    // A plain array announces no changes, so its keys are told once, before follow returns, and
    // there is nothing to end later.
    for (const key of filter) onAdded(key)
    return () => {}
  },
})

export function toKeySource(filter: Filter): KeySource {
  if (!filter) throw new Error('%s is not a valid filter!')
  if (offers(filter, '$on', '$off', '$addFilter')) return fromLiveObject(filter as LiveObject)
  // Asked before the test for a plain array, so that an array which can also announce its changes
  // is followed rather than read once.
  if (offers(filter, 'addListener')) return fromObservableArray(filter as ObservableArray<string>)
  if (Array.isArray(filter)) return fromArray(filter)
  throw new Error('%s is unsupported!')
}
