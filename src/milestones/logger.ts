import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('milestones')

/** Of the store code. */
export const logger = buildLogger('redux')
