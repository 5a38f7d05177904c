import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import { mergeLoc } from '~/core-utilities/location/position-trail'
import { SyncStatus } from '~/state/enums'
import type { UpdateSyncStatusPayload } from '~/state/lists/list-actions'
import type { ListItem } from '~/state/lists/list-state'
import { type ActiveTimer, isRunning } from '~/timers/active-timer'
import { mergeIntervals, summarize } from '~/timers/intervals'
import { isGpsItem } from './gps'

type Timer = ListItem<ActiveTimer>

/** Whether positions are taken is a matter of this device alone, whatever the server's record says. */
function keepGpsStatus(timer: Timer, { gpsStatus }: Timer): Timer {
  const isOver = isGpsItem({ gpsStatus }) && !isRunning(timer)
  return { ...timer, gpsStatus: isOver ? GpsStatus.STOPPED : gpsStatus }
}

/** A device sends its timers whole, so marks of its own may come back to others. */
export const withoutMarks = ({ gpsStatus, syncStatus, refusal, ...timer }: Timer): Timer => timer

/** The server's record of a timer, with all that was changed here while it was on its way. */
export const syncModel = (local: Timer, { model }: UpdateSyncStatusPayload<ActiveTimer>): Timer =>
  model ? joinTimers(local, model) : local

export function joinTimers(local: Timer, model: Timer): Timer {
  const intervals = mergeIntervals(local.intervals, model.intervals)
  const merged = {
    ...withoutMarks(model),
    requestId: local.requestId ?? model.requestId,
    intervals,
    ...summarize(intervals),
    loc: mergeLoc(local.loc, model.loc),
    locCap: local.locCap || model.locCap,
    isStopped: local.isStopped === true || model.isStopped === true,
  }
  return keepGpsStatus(merged, local)
}

const UNSENT: readonly unknown[] = [
  SyncStatus.PENDING,
  SyncStatus.IN_PROGRESS,
  SyncStatus.IN_PROGRESS_W_PENDING,
  SyncStatus.UNRECOVERABLE,
]

/** Work that the server does not have stays until it has, also when the timer was stopped elsewhere. */
export function handleProcessingConflict(held: Timer, incoming: Timer | null) {
  if (UNSENT.includes(held.syncStatus)) return held
  return incoming && keepGpsStatus(incoming, held)
}
