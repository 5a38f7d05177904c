/*
 * Gathers the lists, the export and the epics into one slice. Its reducers then pass through
 * joinLists, since a toggle concerns both lists.
 */
import { defineSlice } from '~/state/define-slice'
import { onSweepList, onTogglePin } from './epics'
import { autoList, pinnedList } from './lists'
import { reduxListExports } from './pin-export'
import { joinLists } from './reducer'

const slice = defineSlice('priorities', [
  autoList,
  pinnedList,
  reduxListExports,
  onSweepList,
  onTogglePin,
])

export const prioritiesListReducers = joinLists(slice.reducers.priorities)

/**
 * The override has to follow the spread, or the slice would keep its unjoined reducers.
 */
export const prioritiesSlice = { ...slice, reducers: { priorities: prioritiesListReducers } }
