import type angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'
import { globalLogger } from '~/core-utilities/logging/logger'

/** An error is logged with what its reporter said about it: the text before it, or the cause after. */
const toError = (first: unknown, second?: unknown): unknown[] => {
  if (second instanceof Error) return [{ err: second }, String(first)]
  if (first instanceof Error)
    return [second === undefined ? { err: first } : { err: first, cause: second }]
  // A call that the server refused fails with a plain record.
  const isRefusal = isRecord(first) && second !== undefined
  return isRefusal ? [{ err: first }, String(second)] : [first]
}

type LogMethod = (...fields: unknown[]) => void
const method = (level: 'info' | 'warn' | 'debug' | 'error') =>
  globalLogger[level].bind(globalLogger) as unknown as LogMethod

/** Routes the legacy layer's log into the app's logger. */
export const decorateLog = () => {
  globalLogger.info('Decorating $log service')
  const [info, warn, debug, error] = [
    method('info'),
    method('warn'),
    method('debug'),
    method('error'),
  ]
  return {
    log: (first: unknown) => info(first),
    info: (first: unknown) => info(first),
    warn: (first: unknown) => warn(first),
    debug: (first: unknown) => debug(first),
    // Calls with more than two arguments come from the framework itself and say nothing new.
    error: (...fields: unknown[]) => {
      if (fields.length === 1 || fields.length === 2) error(...toError(fields[0], fields[1]))
    },
  } as unknown as angular.ILogService
}
