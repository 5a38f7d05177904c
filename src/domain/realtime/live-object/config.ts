import { isRecord } from '~/core-utilities/is-record'
import type { FirebaseListener } from '~/domain/realtime/firebase-listener'
import { DatabaseReference } from '~/platform/realtime-database'
import type { Filter } from './filters'

type BuildChild<Child> = (record: object, watcher?: FirebaseListener) => Child

export interface FirebaseObjectConfig<Child = unknown> {
  /** The location: either its path below the database root or its reference. */
  path?: string
  ref?: DatabaseReference
  /** Builds each child that is a record. */
  $constructor?: new (
    ...args: Parameters<BuildChild<Child>>
  ) => Child
  /** The same by an operation of this object, when there is no class. */
  factory?: object | ((...args: never[]) => unknown)
  factoryMethodName?: string
  /** Follows only the children whose keys a filter names. */
  filters?: readonly Filter[]
  bindOnce?: boolean
}

const fail = (message: string): never => {
  throw new Error(`FirebaseObject: ${message}`)
}

export function toConfig<Child>(
  given: string | DatabaseReference | FirebaseObjectConfig<Child>,
): FirebaseObjectConfig<Child> {
  if (typeof given === 'string')
    return given ? { path: given } : fail('The relative path string cannot be empty!')
  if (given instanceof DatabaseReference) return { ref: given }
  if (!isRecord(given))
    return fail(
      'The argument must be a relative path string, a Firebase reference, or a configuration object!',
    )
  const { path, ref, factory } = given
  if (path && ref) fail('Cannot define both path and ref properties. You must specify exactly one!')
  if (path && typeof path !== 'string')
    fail('The path property must be a string and cannot be empty!')
  if (ref && !(ref instanceof DatabaseReference))
    fail('The ref property must be a valid Firebase object!')
  if (!path && !ref)
    fail(
      'The config object must contain a relative path in the ".path" property or an existing Firebase reference in the ".ref" property!',
    )
  if (factory && !['object', 'function'].includes(typeof factory))
    fail('The provided factory be an object!')
  return given
}

/** How to make a child of a record, by the configured class or factory; else the record itself. */
export function childBuilder<Child>({
  $constructor: Class,
  factory,
  factoryMethodName,
}: FirebaseObjectConfig<Child>): BuildChild<Child> {
  if (Class) return (record, watcher) => new Class(record, watcher)
  if (factory)
    return (record, watcher) =>
      (factory as Record<string, BuildChild<Child>>)[factoryMethodName as string]?.(
        record,
        watcher,
      ) as Child
  return (record) => record as Child
}
