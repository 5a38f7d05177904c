/*
 * Lists the working time that has not reached the server yet, one record for each pending update
 * of the active timers list. Each record joins the timer's task, its sync status in plain words
 * and the minutes not yet sent.
 */
import { serverNow } from '~/core-utilities/server-time'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { SyncStatus, syncInProgress } from '~/state/enums'
import { unsentInState } from '~/state/unsent/unsent-in-state'
import type { ActiveTimer } from '~/timers/active-timer'
import { MINUTE } from '~/timers/elapsed'
import { getStart } from './active-timers-list'
import { getActiveTimers } from './selectors'

const describe = (status: SyncStatus) => {
  if (status === SyncStatus.UNRECOVERABLE) return 'refused'
  return syncInProgress(status) ? 'moving' : 'waiting'
}

/** What was worked since the server last heard of the timer. */
const getUnsentTime = ({ intervals, lastUpdated = 0 }: ActiveTimer) => {
  // Without lastUpdated this is 0, and all the work counts. If the server last heard at 10:00, a
  // span from 9:50 to 10:20 adds 20 minutes, while one from 9:00 to 9:30 comes out at -30 and is
  // raised to 0. An open span runs until now.
  const known = new Date(lastUpdated).getTime()
  const spans = intervals.map(({ start, end = serverNow() }) => end - Math.max(start, known))
  return spans.reduce((total, span) => total + Math.max(0, span), 0)
}

export const unsentTimes = unsentInState(getActiveTimers, ({ list, updates = {} }) =>
  Object.entries(updates).flatMap(([id, { status }]) => {
    const timer = list[id]
    // An update may outlive its timer in the list; the empty array drops it from the result.
    if (!timer) return []
    const { collection, id: taskId, value: name } = timer.target
    return {
      kind: 'time',
      id: timer.requestId ?? id,
      userId: getSignedInUserId(),
      target: { id: taskId, collection, name },
      since: getStart(timer),
      status: describe(status),
      refusal: timer.refusal,
      minutes: Math.floor(getUnsentTime(timer) / MINUTE),
    }
  }),
)
