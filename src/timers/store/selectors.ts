import type { ItemMap, ListItem, ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { ActiveTimer } from '~/timers/active-timer'
import { ACTIVE_TIMERS_LIST_NAME } from '~/timers/names'
import type { TimeEntry } from '~/timers/time-entry'
import type { TimerExportState } from '~/timers/timer-export-state'

export type ActiveTimersState = ReduxObservableListState<ActiveTimer>

declare module '~/state/root-state' {
  interface RootState {
    timers: { [ACTIVE_TIMERS_LIST_NAME]: ActiveTimersState }
  }
}

export const getState = ({ timers }: RootState) => timers

const part = partsOf(getState)

export const getActiveTimers = part<ActiveTimersState>(ACTIVE_TIMERS_LIST_NAME)
export const getAssetTaskLog = part<ReduxObservableListState<TimeEntry>>('assetTaskTimerLog')
export const getProjectTaskLog = part<ReduxObservableListState<TimeEntry>>('projectTaskTimerLog')
export const getTimerExport = part<TimerExportState>('timerExport')
/** Also of a state from the device, which may lack any of its parts. */
export const getActiveTimersSafe = (state?: Partial<RootState> | null) =>
  state?.timers?.[ACTIVE_TIMERS_LIST_NAME]

type Timers = ItemMap<ActiveTimer>

export const findAllByTarget = (targetCollection: string, targetId: string, list: Timers) =>
  Object.values(list).filter(
    ({ target }) => target.collection === targetCollection && target.id === targetId,
  )

export const findByTarget =
  (targetCollection: string, targetId: string, includeStopped = false) =>
  (list: Timers) =>
    findAllByTarget(targetCollection, targetId, list).find(
      ({ isStopped }) => includeStopped || isStopped !== true,
    )

/** Those that run or are paused, and those whose refusal waits for a decision of their member. */
export const removeStopped = (timers: ListItem<ActiveTimer>[]) =>
  timers.filter(({ isStopped, refusal }) => isStopped !== true || refusal)

/** As far as this device knows: it knows first of what it starts and stops. */
export const countActiveTimers = (state: RootState) =>
  removeStopped(Object.values(getActiveTimers(state).list)).length
