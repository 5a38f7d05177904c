import {
  catchError,
  concatMap,
  defer,
  EMPTY,
  filter,
  ignoreElements,
  map,
  type Observable,
  of,
  shareReplay,
} from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import type { ReduxAction } from '~/state/action'

/** An asynchronous store of texts, such as a `localforage` instance. */
export interface CacheStore {
  getItem(key: string): Promise<string | null>
  setItem(key: string, text: string): Promise<unknown>
}

export interface CacheOptions {
  localForage: CacheStore
  /** Milliseconds between two writes. */
  throttle?: number
  reviver?: (key: string, value: unknown) => unknown
  replacer?: (key: string, value: unknown) => unknown
}

export const BASE_CACHE_OPTIONS = { throttle: 1000 }

const messageOf = (err: unknown) => (err as Error | undefined)?.message

/** The slice under a key, or null; whatever else stands there counts as none. */
export const getCachedItem = <Slice>(
  { localForage, reviver }: CacheOptions,
  key: string,
  isSlice: (value: unknown) => value is Slice,
): Observable<Slice | null> =>
  defer(() => localForage.getItem(key)).pipe(
    map((text) => (text ? JSON.parse(text, reviver) : null)),
    map((value) => (isSlice(value) ? value : null)),
  )

export const setCachedItem = (
  { localForage, replacer }: CacheOptions,
  key: string,
  slice: unknown,
) => defer(() => localForage.setItem(key, JSON.stringify(slice, replacer)))

/**
 * The cached slice that an action starts with, or null. Several epics ask for the same one: it is
 * read and parsed once for each action. A cache that fails counts as empty.
 */
export function buildCacheReader<Action extends ReduxAction, Slice>(
  logger: Logger,
  read: (action: Action) => Observable<Slice | null>,
) {
  const readings = new WeakMap<Action, Observable<Slice | null>>()
  return (action: Action) => {
    const reading =
      readings.get(action) ??
      read(action).pipe(
        catchError((err) => {
          logger.error({ err }, `Failed to retrieve cached state. err=${messageOf(err)}`)
          return of(null)
        }),
        shareReplay(1),
      )
    readings.set(action, reading)
    return reading
  }
}

interface CacheWriting {
  change$: Observable<unknown>
  options: CacheOptions & { throttle: number }
  logger: Logger
  /** What could not be done when a write fails. */
  failure: string
  /** Nothing is written while this gives null. */
  getEntry(): { key: string; slice: unknown } | null
}

/** Writes a slice when a burst of changes begins and when it ends. A lost write is only logged. */
export const writeToCache = ({ change$, options, logger, failure, getEntry }: CacheWriting) =>
  change$.pipe(
    // What is not written yet must not hold up what follows: the member may have left by then.
    filter(() => getEntry() !== null),
    throttleEnds(options.throttle),
    concatMap(() => {
      const entry = getEntry()
      if (!entry) return EMPTY
      return setCachedItem(options, entry.key, entry.slice).pipe(
        catchError((err) => {
          logger.error({ err }, `${failure} with error=${messageOf(err)}`)
          return EMPTY
        }),
      )
    }),
    ignoreElements(),
  )
