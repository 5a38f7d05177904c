import { buildQueueIdGenerator } from '~/core-utilities/queue-id'
import type { UpdatePositionPayload } from '~/settings/tracking/actions'
import { makeActionCreator } from '~/state/action'
import type { StartTimerPayload, StopTimerPayload, TimerIds } from '~/timers/active-timer'
import { ACTIVE_TIMERS_QUEUE_NAME } from '~/timers/names'
import { getActiveTimers } from './selectors'

const create = <Payload>(name: string) => makeActionCreator<Payload>(getActiveTimers.prefix, name)

export const startTimer = create<StartTimerPayload>('START_TIMER')
export const pauseTimer = create<StopTimerPayload>('PAUSE_TIMER')
export const stopTimer = create<StopTimerPayload>('STOP_TIMER')
/** Sends once more what the server has refused. */
export const retryTimer = create<TimerIds>('RETRY_TIMER')
/** Asks first. */
export const removeTimer = create<TimerIds>('REMOVE_TIMER')
export const timerRemoved = create<TimerIds>('TIMER_REMOVED')
/** The last known position, for timers that have just been started. */
export const updateTimerGps = create<UpdatePositionPayload>('UPDATE_TIME_GPS')

/** Makes the request ids of new timers. */
export const queueIdGenerator = buildQueueIdGenerator(`@@${ACTIVE_TIMERS_QUEUE_NAME}`)
