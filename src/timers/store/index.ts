/*
 * Assembles the timers slice from the active timers, the task logs and the export, each with its
 * own state or list epics, and adds the epics that react to sign-in, starting, stopping, refusal
 * and removal.
 */
import { defineSlice, ownPart } from '~/state/define-slice'
import { reduxList } from './active-timers-list'
import { activeTimers } from './active-timers-reducer'
import { onInit, onRefusal, onRemoveTimer, onStartTimer, onStopTimer } from './epics'
import { getActiveTimers, getTimerExport } from './selectors'
import { reduxListExports, timerExport } from './timer-export'
import { assetTaskLog, projectTaskLog } from './timer-log-lists'

export const timersSlice = defineSlice('timers', [
  ownPart(getActiveTimers, activeTimers),
  ...reduxList.epics.epics,
  assetTaskLog,
  projectTaskLog,
  ownPart(getTimerExport, timerExport),
  ...reduxListExports.epics.epics,
  onInit,
  onStartTimer,
  onStopTimer,
  onRefusal,
  onRemoveTimer,
])
