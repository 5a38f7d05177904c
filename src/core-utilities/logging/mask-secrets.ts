import { isPlainRecord } from '~/core-utilities/is-record'

const SECRET_NAME = /(?:password|passwd|token|signature|authorization|apiKey|^cred)$/i
const SECRET_TEXT = /\b(?:Bearer\s+\S+|eyJ[\w-]{5,}\.[\w-]+(?:\.[\w-]*)?)/g
const MASK = '[hidden]'
const DEEPEST = 8

const maskText = (text: string, depth: number): string => {
  if (/^\s*[{[]/.test(text)) {
    try {
      return JSON.stringify(mask(JSON.parse(text), depth + 1, new WeakSet()))
    } catch {
      // Not JSON after all: the patterns below still apply.
    }
  }
  return text
    .replace(SECRET_TEXT, MASK)
    .replace(/((?:password|token|signature)["']?\s*[=:]\s*["']?)[^\s"'&,;}]+/gi, `$1${MASK}`)
}

/** Behind an instance of a class, such as a scope or a request, may stand half the app. */
const isOpen = (value: object) =>
  Array.isArray(value) || value instanceof Error || isPlainRecord(value)

function mask(value: unknown, depth: number, seen: WeakSet<object>): unknown {
  if (typeof value === 'string') return maskText(value, depth)
  // JSON has no such numbers.
  if (typeof value === 'bigint') return String(value)
  if (typeof value !== 'object' || value === null || value instanceof Date) return value
  if (depth > DEEPEST || seen.has(value)) return '[…]'
  if (!isOpen(value)) return `[${value.constructor?.name}]`
  seen.add(value)
  const masked = Array.isArray(value)
    ? value.map((item) => mask(item, depth + 1, seen))
    : Object.fromEntries(
        Object.entries(value)
          .filter(([, item]) => typeof item !== 'function')
          .map(([name, item]) => [
            name,
            SECRET_NAME.test(name) && item ? MASK : mask(item, depth + 1, seen),
          ]),
      )
  seen.delete(value)
  return masked
}

/**
 * A copy for logs and consoles, without passwords, tokens and authorization headers at any depth,
 * JSON texts inside it included.
 */
export const maskSecrets = <Value>(value: Value): Value => mask(value, 0, new WeakSet()) as Value
