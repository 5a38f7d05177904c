import type { GpsStatus } from '~/core-utilities/device-services/gps-status'
import type { ExpectedPlace } from '~/core-utilities/location/location-text'
import type { GPSEntry } from '~/core-utilities/location/position-trail'
import { SyncStatus, syncInProgress } from '~/state/enums'
import type { ListItemMarks } from '~/state/lists/list-state'
import type { Interval } from './intervals'

/** The work of one member on one task, from its start until it is stopped. */
export interface ActiveTimer extends ListItemMarks {
  /** Made on the device; the server's id comes with its first answer. */
  requestId?: string
  /** The task, with its name. */
  target: { collection: string; id: string; value: string }
  parentName: string
  /** Oldest first. */
  intervals: Interval[]
  /** Of the running interval; null while paused or stopped. */
  startedAt: number | null
  /** Of the last pause or the stop; null while running. */
  endedAt: number | null
  /** Of the closed intervals, in ms. */
  totalTime: number
  /** The trail has known a place. */
  locCap: boolean
  loc: GPSEntry[]
  /** Of this device; absent where it can't tell its position. */
  gpsStatus?: GpsStatus
  isStopped?: boolean
  /** The message key of why the server has refused what this device holds. */
  refusal?: string

  // Set by the server alone.
  user?: string
  lastUpdated?: number | string
  /** Where the work is expected. */
  geo?: ExpectedPlace | null
}

/** Of a timer, as far as it has them. */
export interface TimerIds {
  id?: string
  requestId?: string
}

export interface StartTimerPayload extends TimerIds {
  startedAt: number
  // Of a new timer.
  targetId?: string
  targetCollection?: string
  targetName?: string
  parentName?: string
}

/** Of a pause as well as a stop. */
export interface StopTimerPayload extends TimerIds {
  endedAt: number
}

/** While the server cannot be reached, what was changed is on this device alone. */
export const isOnDevice = ({ syncStatus }: Pick<ActiveTimer, 'syncStatus'>, isReached: boolean) =>
  !isReached && (syncStatus === SyncStatus.PENDING || syncInProgress(syncStatus))

export const isRunning = ({ startedAt }: Pick<ActiveTimer, 'startedAt'>) =>
  typeof startedAt === 'number'
