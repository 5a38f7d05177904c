import { isRecord } from '~/core-utilities/is-record'
import { serializeError } from './error-serializer'
import { maskSecrets } from './mask-secrets'

/** What the streams tell apart by its severity. */
export const LEVELS = { info: 30, warn: 40, error: 50 } as const
export type LevelName = keyof typeof LEVELS

export interface LogRecord {
  name: string
  childName?: string
  level: number
  msg: string
  time: Date
  src?: string
  v: number
  err?: Record<string, unknown>
  [field: string]: unknown
}

/** Fields and a text, an error with or without a text, or a text alone. */
export type LogCall = [fields: object, text?: string] | [text: string]

/** A caller's field must not take the place of one of these. */
const OWN_FIELDS = ['name', 'childName', 'level', 'msg', 'time', 'src', 'v']

function fieldsOf(given: unknown): Record<string, unknown> {
  if (given instanceof Error) return { err: given }
  if (!isRecord(given) || Array.isArray(given)) return {}
  const { err, ...data } = given as Record<string, unknown>
  return OWN_FIELDS.some((name) => name in data) ? { err, data } : { err, ...data }
}

const toText = (value: unknown) =>
  typeof value === 'string' ? value : (JSON.stringify(maskSecrets(value)) ?? String(value))

/** The logging call on the stack, as browsers write it; its caller comes next. */
const LOGGING_CALL = /(^|[\s.])(info|warn|error)(@|\s)/

export function findCaller() {
  const frames = new Error().stack?.split('\n') ?? []
  return frames[frames.findIndex((frame) => LOGGING_CALL.test(frame)) + 1]?.trim()
}

/** Takes whatever the legacy layer's log is given, null included. */
export function buildRecord(level: LevelName, call: readonly unknown[]): LogRecord {
  const [first, ...rest] = call
  const { err, ...fields } = fieldsOf(first)
  const words = isRecord(first) && !Array.isArray(first) ? rest : call
  const { message } = (err ?? fields) as { message?: unknown }
  const texts = !words.length && message ? [message] : words
  return {
    ...fields,
    ...(err === undefined ? {} : { err: serializeError(err) as Record<string, unknown> }),
    name: 'app',
    level: LEVELS[level],
    msg: maskSecrets(texts.map(toText).join(' ')),
    time: new Date(),
    v: 1,
  }
}
