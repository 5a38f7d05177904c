/*
 * Turns the milestone slice into a feature of the app's state.
 */
import { defineFeature } from '~/state/feature'
import { milestonesSlice } from './store'

export const milestonesFeature = defineFeature(milestonesSlice)
