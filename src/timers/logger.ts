/*
 * Makes the loggers for timers, with one ready for the redux code.
 */
import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('timers')
export const logger = buildLogger('redux')
