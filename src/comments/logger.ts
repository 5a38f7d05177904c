import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('comments')

/** Of the store code. */
export const logger = buildLogger('redux')
