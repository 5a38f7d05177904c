export interface LogRecord {
  name: string
  childName?: string
  level: number
  msg: string
  time: Date
  src?: string | object
  v: number
  err?: Record<string, unknown>
  [field: string]: unknown
}

export interface LogSink {
  write(record: LogRecord): void
}

const MOST_HELD = 200

/** The logger's own operation on the stack, as browsers write it; its caller comes next. */
const LOGGING_CALL = /(^|[\s.])(error|fatal)(@|\s)/

function findCaller() {
  const frames = new Error().stack?.split('\n') ?? []
  return frames[frames.findIndex((frame) => LOGGING_CALL.test(frame)) + 1]?.trim()
}

/**
 * Where error records go. The logger exists before the streams that ship its records, and those
 * log themselves: so the sink is attached late, and holds what comes before.
 */
class ErrorSink implements LogSink {
  private held: LogRecord[] = []
  private target: LogSink | null = null

  write(record: LogRecord) {
    record.src ??= findCaller()
    if (this.target) this.target.write(record)
    else if (this.held.length < MOST_HELD) this.held.push(record)
  }

  attach(target: LogSink) {
    this.target = target
    for (const record of this.held.splice(0)) target.write(record)
  }
}

export const errorSink = new ErrorSink()
