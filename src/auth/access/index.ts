import { defineFeature } from '~/state/feature'
import { epics } from './epics'

/** Who has access to private records. */
export const accessFeature = defineFeature({ epics })
