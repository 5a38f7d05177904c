import type { LogSink } from './error-sink'
import type { LogRecord } from './log-record'

/** Shows the errors of the log on the console, where no server wants them. */
export class ErrorStream implements LogSink {
  write({ err }: Pick<LogRecord, 'err'>) {
    if (err) console.error(err)
  }
}

export const errorStream = new ErrorStream()
