import { defineFeature } from '~/state/feature'
import { epics, milestones } from './store'

export const milestonesFeature = defineFeature({ epics, reducers: { milestones } })
