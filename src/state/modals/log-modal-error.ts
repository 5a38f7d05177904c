import { EMPTY } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'

/** A catch handler: a dialog that was cancelled without a reason has not failed. */
export const logModalError = (logger: Logger, name: string) => (err: unknown) => {
  if (err) logger.error({ err }, `modal ${name} closed with error.`)
  return EMPTY
}
