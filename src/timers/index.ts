import { defineFeature } from '~/state/feature'
import { ACTIVE_TIMERS_LIST_NAME } from './names'
import { timersSlice } from './store'

export const timersFeature = defineFeature({
  ...timersSlice,
  storedPaths: [['timers', ACTIVE_TIMERS_LIST_NAME]],
})
