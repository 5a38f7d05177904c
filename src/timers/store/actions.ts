import { buildQueueIdGenerator } from '~/core-utilities/queue-id'
import type { UpdatePositionPayload } from '~/settings/tracking/actions'
import { makeActionCreator } from '~/state/action'
import type { StartTimerPayload, StopTimerPayload } from '~/timers/active-timer'
import { ACTIVE_TIMERS_QUEUE_NAME } from '~/timers/names'
import { getActiveTimers } from './selectors'

const create = <Payload>(name: string) => makeActionCreator<Payload>(getActiveTimers.prefix, name)

export const startTimer = create<StartTimerPayload>('START_TIMER')
export const pauseTimer = create<StopTimerPayload>('PAUSE_TIMER')
export const stopTimer = create<StopTimerPayload>('STOP_TIMER')
/** The last known position, for timers that have just been started. */
export const updateTimerGps = create<UpdatePositionPayload>('UPDATE_TIME_GPS')

/** Makes the request ids of new timers. */
export const queueIdGenerator = buildQueueIdGenerator(`@@${ACTIVE_TIMERS_QUEUE_NAME}`)
