/*
 * Fixes `core-utilities` as the module name for loggers such as `maps`.
 */
import { makeModuleLogger } from './logging/logger'

export const buildLogger = makeModuleLogger('core-utilities')
