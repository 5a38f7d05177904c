/*
 * Helpers for calls and values: two wrappers that drop repeated calls, a sequential walk over a
 * collection, and two small checks. `blockPerItem` builds on `blockPromise`, giving each item a
 * running flag of its own.
 */
import { isPromise } from '~/core-utilities/is-promise'
import { toSearchText } from '~/core-utilities/lists'
import { buildLogger } from '~/core-utilities/logger'

const logger = buildLogger('misc')

/** Lets one call run at a time: further taps while a save is on its way do nothing. */
export function blockPromise<Arguments extends unknown[], Result>(
  fn: (...args: Arguments) => Result,
  ctx: object = {},
): (...args: Arguments) => Result | Promise<never> | undefined {
  let isRunning = false
  const end = () => {
    isRunning = false
  }
  return (...args) => {
    if (isRunning) return undefined
    isRunning = true
    try {
      const result = fn.apply(ctx, args)
      // The caller gets the original promise, so a rejection still reaches it; this branch merely
      // lifts the block, whichever way the promise settles.
      if (isPromise(result)) result.then(end, end)
      else end()
      return result
    } catch (err) {
      end()
      logger.error({ err }, 'A blocked call failed')
      return Promise.reject(err)
    }
  }
}

/** The same for each item by itself, such as the rows of a list. */
export function blockPerItem<Item extends object, Result>(fn: (item?: Item | null) => Result) {
  // A plain Map, so items stay in memory as long as the wrapper does. A call without an item has
  // an entry too.
  const calls = new Map<Item | null | undefined, () => Result | Promise<never> | undefined>()
  return (item?: Item | null) => {
    const call = calls.get(item) ?? blockPromise(() => fn(item))
    calls.set(item, call)
    return call()
  }
}

type Step = (
  value: unknown,
  key: string | number,
  collection: unknown,
  previous: unknown,
) => unknown

/** Runs the callback over one element after the other; each is handed the result before it. */
export function eachPromise(
  collection: unknown,
  callback: Step,
  initialValue?: unknown,
): Promise<unknown> {
  // These checks throw at once instead of rejecting. An empty string is refused here as falsy,
  // while an empty list passes and gives an empty list.
  if (!collection) throw new Error('must pass a collection to iterate over. received ')
  if (typeof callback !== 'function') throw new Error('must pass a callback function. received ')
  if (typeof collection !== 'object' && typeof collection !== 'string')
    throw new Error('must pass a valid collection to iterate over. received ')

  const isList = Array.isArray(collection) || typeof collection === 'string'
  const run = async () => {
    const results: Record<string, unknown> = isList ? ([] as never) : {}
    let previous = initialValue
    // A string is walked by its characters, with numeric keys as for a list.
    for (const [name, value] of Object.entries(collection)) {
      const key = isList ? Number(name) : name
      previous = await callback(value, key, collection, previous)
      results[key] = previous
    }
    return results
  }
  return run()
}

export const compareStr = (a: unknown, b: unknown) =>
  toSearchText(String(a)).includes(toSearchText(String(b)))

export function verifyProperties(
  object: object,
  properties: readonly string[],
  objectName: unknown = 'object',
) {
  const name = typeof objectName === 'string' ? objectName : 'object'
  for (const property of properties)
    if (((object as Record<string, unknown>)[property] ?? null) === null)
      throw new Error(`Expected ${name}.${property} to exist!`)
  return true
}
