import { ENVIRONMENT, ENVIRONMENTS } from '~/core-utilities/constants'
import { errorSink } from '~/core-utilities/logging/error-sink'
import { errorStream } from '~/core-utilities/logging/error-stream'
import { serverStream } from '~/state/server/server-stream'

/** A developer reads the errors on the console; all others reach the server's log. */
export const sendErrorRecords = () =>
  errorSink.attach(ENVIRONMENT === ENVIRONMENTS.DEVELOP ? errorStream : serverStream)
