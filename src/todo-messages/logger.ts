import { makeModuleLogger } from '~/core-utilities/logging/logger'

export const buildLogger = makeModuleLogger('todo-messages')

/** Of the store code. */
export const logger = buildLogger('redux')
