import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('auth')

/** The sign-in epics write here. */
export const logger = buildLogger('epics')
