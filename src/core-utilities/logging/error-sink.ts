import type { LogRecord } from './log-record'

export interface LogSink {
  write(record: LogRecord): void
}

const MOST_HELD = 200

/**
 * Where error records go. The logger exists before the streams that ship its records, and those
 * log themselves: so the sink is attached late, and holds what comes before.
 */
class ErrorSink implements LogSink {
  private held: LogRecord[] = []
  private target: LogSink | null = null

  write(record: LogRecord) {
    if (this.target) this.target.write(record)
    else if (this.held.length < MOST_HELD) this.held.push(record)
  }

  attach(target: LogSink) {
    this.target = target
    for (const record of this.held.splice(0)) target.write(record)
  }
}

export const errorSink = new ErrorSink()
