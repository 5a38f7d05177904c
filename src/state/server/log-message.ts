import { describeApp } from '~/core-utilities/device-services/describe-app'
import type { LogRecord } from '~/core-utilities/logging/log-record'
import { maskSecrets } from '~/core-utilities/logging/mask-secrets'

type Fields = Record<string, unknown>

/** What a message says in fields of its own, or in another form. */
export const PROP_BLACKLIST = [
  'childName',
  'level',
  'levelName',
  'msg',
  'name',
  'src',
  'time',
  'v',
  'type',
  'err',
  'request',
  'response',
]

const pick = (source: Fields, names: readonly string[]) =>
  Object.fromEntries(names.map((name) => [name, source[name]]))

/** What goes in and out at sign-in belongs to the member alone. */
const isConfidential = (request?: Fields) => String(request?.url).includes('/auth/')

/** The further fields of a record; a failed call is told by its request and its answer. */
export function buildData(record: LogRecord): Fields | null {
  const { err } = record
  const failedRequest = err?.request as Fields | undefined
  const request = (record.request as Fields | undefined) ?? failedRequest
  const response = (record.response as Fields | undefined) ?? (failedRequest && err)
  const withBody = isConfidential(request) ? [] : ['body']

  const data: Fields = Object.fromEntries(
    Object.entries(record).filter(([name]) => !PROP_BLACKLIST.includes(name)),
  )
  if (err) data.err = failedRequest ? pick(err, ['message', 'status', 'name']) : err
  if (request) data.request = pick(request, ['method', 'url', ...withBody])
  if (response)
    data.response = {
      ...pick(response, ['status', 'url']),
      ...(withBody.length ? { body: response.response } : {}),
    }
  return Object.keys(data).length ? maskSecrets(data) : null
}

/** One record as the server's log takes it. */
export const buildMessage = (record: LogRecord) => ({
  ...describeApp(),
  name: record.childName ?? record.name,
  msg: maskSecrets(record.msg),
  type: maskSecrets(record.type) ?? null,
  date: record.time.getTime(),
  src: record.src,
  data: buildData(record),
})

export type LogMessage = ReturnType<typeof buildMessage>
