/*
 * Turns a thrown value into a plain object for the log, passing its contents through
 * `maskSecrets`. Causes are serialized the same way, level by level.
 */
import { isRecord } from '~/core-utilities/is-record'
import { maskSecrets } from './mask-secrets'

const REQUEST_FIELDS = ['url', 'method', 'body', 'responseType', 'timeout'] as const

const pick = (source: unknown, fields: readonly string[]) =>
  isRecord(source)
    ? Object.fromEntries(
        fields
          .filter((field) => (source as Record<string, unknown>)[field] !== undefined)
          .map((field) => [field, (source as Record<string, unknown>)[field]]),
      )
    : undefined

/** Keeps what the server log needs of a failed call (`status`, `request`, `response`), masked. */
export function serializeError(error: unknown): unknown {
  if (!isRecord(error)) return maskSecrets(error)
  // Read by name because `message` and `stack` of an `Error` are usually not enumerable, so a
  // spread would miss them.
  const { name, message, stack, cause, ...fields } = error as Error & Record<string, unknown>
  // `xhr` is left out altogether, and `request` is cut down to `REQUEST_FIELDS`.
  const { request, xhr: _xhr, ...others } = fields as Record<string, unknown>
  return {
    name,
    message: maskSecrets(message),
    ...(stack ? { stack: maskSecrets(stack) } : {}),
    ...(cause ? { cause: serializeError(cause) } : {}),
    ...(maskSecrets(others) as object),
    ...(request ? { request: maskSecrets(pick(request, REQUEST_FIELDS)) } : {}),
  }
}
