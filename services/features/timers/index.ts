import type { Feature } from '../../model'
import { activeTimers, activeTimersList } from './active-timers'
import { timeReport } from './report'
import { addTimers } from './samples'
import { timeLogs, timerActivities } from './time-log'
import { endLostTimers } from './timer-ends'

/** The working time of members: their running timers, and the time log of each task. */
export const timers: Feature = {
  collections: [activeTimers, timerActivities],
  lists: [activeTimersList, ...timeLogs, timeReport],
  afterMembership: endLostTimers,
  samples: addTimers,
}
