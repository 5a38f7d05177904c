import { defineFeature } from '~/state/feature'
import { ACTIVE_TIMERS_LIST_NAME } from './names'
import { epics, timers } from './store'

export const timersFeature = defineFeature({
  epics,
  reducers: { timers },
  storedPaths: [['timers', ACTIVE_TIMERS_LIST_NAME]],
})
