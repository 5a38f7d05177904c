/*
 * Builds one logger named 'selectors' for its importers to share.
 */
import { buildLogger } from '~/core-components/logger'

export const logger = buildLogger('selectors')
