/*
 * Makes two loggers of one module, under `epics` and `redux`.
 */
import { makeModuleLogger } from '~/core-utilities/logging/logger'

const buildLogger = makeModuleLogger('app/model')

export const epicLogger = buildLogger('epics')
export const itemLogger = buildLogger('redux')
