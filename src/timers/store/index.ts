import { combineSlices } from '~/state/slices'
import {
  ACTIVE_TIMERS_LIST_NAME,
  ASSET_TASK_LOG_NAME,
  PROJECT_TASK_LOG_NAME,
  TIMER_EXPORT_NAME,
} from '~/timers/names'
import { reduxList } from './active-timers-list'
import { activeTimers } from './active-timers-reducer'
import { onInit, onRefusal, onStartTimer, onStopTimer } from './epics'
import type { TimersState } from './selectors'
import { reduxListExports, timerExport } from './timer-export'
import { assetTaskLog, projectTaskLog } from './timer-log-lists'

export const timers = combineSlices<TimersState>({
  [ACTIVE_TIMERS_LIST_NAME]: activeTimers,
  [ASSET_TASK_LOG_NAME]: assetTaskLog.reducers.reducer,
  [PROJECT_TASK_LOG_NAME]: projectTaskLog.reducers.reducer,
  [TIMER_EXPORT_NAME]: timerExport,
})

export const epics = [
  ...reduxList.epics.epics,
  ...assetTaskLog.epics.epics,
  ...projectTaskLog.epics.epics,
  ...reduxListExports.epics.epics,
  onInit,
  onStartTimer,
  onStopTimer,
  onRefusal,
]
