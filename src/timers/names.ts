/**
 * Keeps the names of state branches and collections in one place for the code around timers.
 */
export const ACTIVE_TIMERS_LIST_NAME = 'activeTimers'
export const ACTIVE_TIMERS_QUEUE_NAME = 'activeTimersQueue'

export const ACTIVE_TIMERS_COLLECTION = 'active-timers'
export const TIMER_ACTIVITIES_COLLECTION = 'timer-activities'
