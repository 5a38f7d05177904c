import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler as restartEpic } from '~/core-utilities/streams/error-handlers'

/** Keeps an epic of a list or record alive; its first restart comes after 100 ms. */
export const epicErrorHandler = <Value>(logger: Logger, name: string) =>
  restartEpic<Value>(logger, name, 0)
