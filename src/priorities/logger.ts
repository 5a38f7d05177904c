import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('priorities')

/** Of the store code. */
export const logger = buildLogger('redux')
