import { ENVIRONMENT, ENVIRONMENTS } from '~/core-utilities/constants'
import { errorSink } from './error-sink'
import { buildRecord, findCaller, type LevelName, type LogCall, type LogRecord } from './log-record'

// To find the place of a call, the browser reads the whole program once more. The shipped app does
// so for errors alone: at start it would hold back the first page.
const findsEveryCaller = ENVIRONMENT !== ENVIRONMENTS.PRODUCTION

const show = (level: LevelName, { name, childName, msg, src, err }: LogRecord) => {
  const who = childName ? `${name}/${childName}` : name
  console[level](`${who}:`, ...[msg, src, err?.stack ?? err].filter(Boolean))
}

/** Writes to the console, and hands errors on to those who care for them. */
export class Logger {
  constructor(private readonly fields: { childName?: string } = {}) {}

  /** Says in the code what happens there; no stream takes it. */
  debug(..._call: LogCall) {}

  info(...call: LogCall) {
    this.write('info', call)
  }

  warn(...call: LogCall) {
    this.write('warn', call)
  }

  error(...call: LogCall) {
    this.write('error', call)
  }

  private write(level: LevelName, call: LogCall) {
    try {
      const record: LogRecord = { ...buildRecord(level, call), ...this.fields }
      if (findsEveryCaller || level === 'error') record.src = findCaller()
      show(level, record)
      if (level === 'error') errorSink.write(record)
    } catch (failure) {
      // The caller has work of its own to finish, and often an error to handle.
      setTimeout(() => console.error('A log record was lost:', failure))
    }
  }
}

export const rootLogger = new Logger()

/** A logger whose records say which part of the app wrote them. */
export const buildLogger = (name: string, fields: object = {}) =>
  new Logger({ ...fields, childName: name })

/** Each feature folder exports what this gives for its name as its own `buildLogger`. */
export const makeModuleLogger = (module: string) => (child: string) =>
  buildLogger(`${module}/${child}`)

export const globalLogger = buildLogger('global')

/** What browsers say when a change of size leads to another one: they draw that a frame later. */
const NO_ERROR = 'ResizeObserver loop'

globalThis.addEventListener?.('error', ({ message, filename, lineno }: ErrorEvent) => {
  if (message.startsWith(NO_ERROR)) return
  globalLogger.error({ file: filename, line: lineno, message }, 'An uncaught error occurred')
})
