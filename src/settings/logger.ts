/*
 * Builds loggers that belong to the 'settings' module.
 */
import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('settings')
