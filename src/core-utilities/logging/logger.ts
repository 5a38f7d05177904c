import { ConsoleFormattedStream, createLogger, ERROR, INFO, type Logger } from 'browser-bunyan'
import { ENVIRONMENT, ENVIRONMENTS } from '~/core-utilities/constants'
import { serializeError } from './error-serializer'
import { errorSink } from './error-sink'

export type { Logger }

export const rootLogger = createLogger({
  name: 'app',
  streams: [
    { level: INFO, stream: new ConsoleFormattedStream({ logByLevel: true }) },
    { level: ERROR, stream: errorSink },
  ],
  serializers: { err: serializeError },
  // To find the place of a call, the browser reads the whole program once more. The shipped app does
  // so for errors alone (see the error sink): at start it would hold back the first page.
  src: ENVIRONMENT !== ENVIRONMENTS.PRODUCTION,
})

/** A logger whose records say which part of the app wrote them. */
export const buildLogger = (name: string, options: object = {}): Logger =>
  rootLogger.child({ ...options, childName: name })

/** Each feature folder exports what this gives for its name as its own `buildLogger`. */
export const makeModuleLogger = (module: string) => (child: string) =>
  buildLogger(`${module}/${child}`)

export const globalLogger = buildLogger('global')

globalThis.addEventListener?.('error', ({ message, filename, lineno }: ErrorEvent) =>
  globalLogger.error({ file: filename, line: lineno, message }, 'An uncaught error occurred'),
)
