/*
 * Describes the timers to the app as a feature: the slice, the path of the list to be stored, and
 * the times not sent yet.
 */
import { defineFeature } from '~/state/feature'
import { ACTIVE_TIMERS_LIST_NAME } from './names'
import { timersSlice } from './store'
import { unsentTimes } from './store/unsent-times'

export const timersFeature = defineFeature({
  ...timersSlice,
  storedPaths: [['timers', ACTIVE_TIMERS_LIST_NAME]],
  unsentWork: [unsentTimes],
})
