import type { Services } from '~/platform/services'

/** What the writers need of an entity class. */
export interface RestClass<Instance> {
  COLLECTION: string
  $get(id: string, forceFetch?: boolean): PromiseLike<Instance | null>
  /** The queue commands that take the place of a failed call. */
  createFallbackMethod?: string
  updateFallbackMethod?: string
  updateStatusFallbackMethod?: string
  /** Carries the record's id in a status command and in the reply to a create command. */
  fallbackIdProperty?: string
}

export interface RestInstance {
  $isDirty(): boolean
  $validate(): boolean
  $errors: unknown
  $serialize(): Record<string, unknown>
  /** Drops the edit of one field, or of all. */
  $revert?(field?: string): void
  $delete(): PromiseLike<unknown>
}

/** An instance, or a plain record of the store. */
export interface AnyRecord {
  $id?: string
  id?: string
  collection?: string
  $revert?(): void
}

export interface WriterOptions<Result> {
  /** Sees the result of each success. */
  afterSuccess?: (result: Result) => unknown
  /** True unless given: a failed call goes through the queue, where the class has a command for it. */
  canUseFallback?: boolean
}

/** Gives the JSON text of a new record. */
export type GetBody<Instance, Data> = (
  instance: Instance,
  data: Data,
  store: Services['$ngRedux'],
) => string

export interface CreateOptions<Instance, Data> extends WriterOptions<Instance | null | undefined> {
  getBody: GetBody<Instance, Data>
}

export function check(holds: boolean, message: string) {
  if (!holds) throw new Error(`restUtils.${message}`)
}

export const checkClass = (
  name: string,
  domainClass: { COLLECTION?: unknown } | null | undefined,
) => check(typeof domainClass?.COLLECTION === 'string', `${name} missing required domainClass`)

export const checkAfterSuccess = (name: string, { afterSuccess }: WriterOptions<never>) =>
  check(
    afterSuccess === undefined || typeof afterSuccess === 'function',
    `${name} expects a function for afterSuccess`,
  )
