import { combineSlices } from '~/state/slices'
import { ACTIVE_TIMERS_LIST_NAME } from '~/timers/names'
import { reduxList } from './active-timers-list'
import { activeTimers } from './active-timers-reducer'
import { onInit, onRefusal, onStartTimer, onStopTimer } from './epics'
import type { TimersState } from './selectors'

export const timers = combineSlices<TimersState>({ [ACTIVE_TIMERS_LIST_NAME]: activeTimers })

export const epics = [...reduxList.epics.epics, onInit, onStartTimer, onStopTimer, onRefusal]
