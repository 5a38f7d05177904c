/*
 * Makes the logger named context-menu once, for its importers to share.
 */
import { buildLogger } from '../logger'

export const logger = buildLogger('context-menu')
