import { gpsSupported } from '~/core-utilities/device-services/device'
import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import { getFailureMessage } from '~/core-utilities/failures'
import { updatePosition } from '~/settings/tracking/actions'
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { getSyncStatus, isErrorViewMode, SyncStatus, syncInProgress, ViewMode } from '~/state/enums'
import type { UpdateSyncStatusPayload } from '~/state/lists/list-actions'
import type { ItemMap } from '~/state/lists/list-state'
import { loadStoredState } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import type {
  ActiveTimer,
  StartTimerPayload,
  StopTimerPayload,
  TimerIds,
} from '~/timers/active-timer'
import { calcTotalTime, type Interval, isOpen } from '~/timers/intervals'
import {
  pauseTimer,
  retryTimer,
  startTimer,
  stopTimer,
  timerRemoved,
  updateTimerGps,
} from './actions'
import { reduxList } from './active-timers-list'
import { addPosition, isGpsItem } from './gps'
import { joinTimers } from './merge-timer'
import { type ActiveTimersState, findByTarget, getActiveTimersSafe } from './selectors'

const { getListId, reducer, updatesReducer } = reduxList.reducers

export const { initialState } = reduxList.reducers

const put = (state: ActiveTimersState, key: string, timer: ActiveTimer): ActiveTimersState => ({
  ...state,
  list: { ...state.list, [key]: timer },
})

/** Puts a changed timer in its place, to be sent. */
function store(
  state: ActiveTimersState,
  key: string,
  { refusal, ...timer }: ActiveTimer,
): ActiveTimersState {
  const { updates = {} } = state
  const syncStatus = getSyncStatus(updates[key])
  return {
    ...put(state, key, { ...timer, syncStatus }),
    updates: updatesReducer(updates, key, syncStatus),
  }
}

const findKey = (
  { id, requestId }: Pick<ActiveTimer, 'id' | 'requestId'>,
  list: ItemMap<ActiveTimer>,
) => getListId(id, requestId, list)

/**
 * The interval that begins now, and what follows from it. It stands apart from the last one, also when
 * the clock was set back: a closed interval swallows an open one that it touches.
 */
function begin(now: number, before: Interval[]) {
  const startedAt = Math.max(now, (before.at(-1)?.end ?? 0) + 1)
  return {
    intervals: [...before, { start: startedAt }],
    startedAt,
    endedAt: null,
    totalTime: calcTotalTime(before),
    ...(gpsSupported() && { gpsStatus: GpsStatus.REQUESTING }),
  }
}

const refuse = (state: ActiveTimersState, reason: string) => {
  console.warn(reason)
  return state
}

function start(state: ActiveTimersState, payload: StartTimerPayload): ActiveTimersState {
  const { requestId, targetCollection, targetId, targetName = '', parentName = '' } = payload
  const { list } = state
  const hasTarget = targetCollection !== undefined && targetId !== undefined
  const ofTarget = hasTarget ? findByTarget(targetCollection, targetId)(list) : undefined
  const key = findKey(payload, list) ?? (ofTarget && findKey(ofTarget, list))
  const held = key === undefined ? undefined : list[key]
  if (key !== undefined && held) {
    // The screen was behind: the timer was stopped or started meanwhile.
    if (held.isStopped || isOpen(held.intervals.at(-1)))
      return refuse(state, 'startTimerReducer timer is not paused')
    return store(state, key, { ...held, ...begin(payload.startedAt, held.intervals) })
  }
  if (!requestId || !hasTarget) return refuse(state, 'startTimerReducer missing item')
  return store(state, requestId, {
    requestId,
    target: { collection: targetCollection, id: targetId, value: targetName },
    parentName,
    locCap: false,
    loc: [],
    ...begin(payload.startedAt, []),
  })
}

/** Ends the running interval, never before it began: the clock may have been set back. */
function close(timer: ActiveTimer, endedAt: number): ActiveTimer {
  const last = timer.intervals.at(-1) as Interval
  const end = Math.max(last.start, endedAt)
  const intervals = [...timer.intervals.slice(0, -1), { ...last, end }]
  return {
    ...timer,
    intervals,
    startedAt: null,
    endedAt: end,
    totalTime: calcTotalTime(intervals),
    ...(isGpsItem(timer) && { gpsStatus: GpsStatus.STOPPED }),
  }
}

const end =
  (name: string, isStop: boolean) =>
  (state: ActiveTimersState, payload: StopTimerPayload): ActiveTimersState => {
    const key = findKey(payload, state.list)
    const held = key === undefined ? undefined : state.list[key]
    if (key === undefined || !held) return refuse(state, `${name} missing item`)
    const running = isOpen(held.intervals.at(-1))
    if (!running && !isStop) return state
    const closed = running ? close(held, payload.endedAt) : held
    return store(state, key, isStop ? { ...closed, isStopped: true } : closed)
  }

/** Changes the timer that is meant, if it is still there. */
const change =
  <Payload extends TimerIds>(
    work: (
      state: ActiveTimersState,
      key: string,
      held: ActiveTimer,
      payload: Payload,
    ) => ActiveTimersState,
  ) =>
  (state: ActiveTimersState, payload: Payload) => {
    const key = findKey(payload, state.list)
    const held = key === undefined ? undefined : state.list[key]
    return key !== undefined && held ? work(state, key, held, payload) : state
  }

/** What the server refuses stays, with the reason, until its member has decided. */
const keepRefused = change<UpdateSyncStatusPayload<ActiveTimer>>((state, key, held, { err }) => {
  const syncStatus = SyncStatus.UNRECOVERABLE
  const refusal = getFailureMessage(err, 'save.failed.message')
  return {
    ...put(state, key, { ...held, syncStatus, refusal }),
    updates: { ...state.updates, [key]: { status: syncStatus } },
  }
})

const drop = (state: ActiveTimersState, key: string): ActiveTimersState => {
  const { [key]: removed, ...list } = state.list
  const { [key]: update, ...updates } = state.updates ?? {}
  return { ...state, list, updates }
}

/** Adds a position to the trails of the timers that ask for it. */
const locate =
  (isAsking: (timer: ActiveTimer) => boolean) =>
  (state: ActiveTimersState, update: Parameters<typeof addPosition>[1]) =>
    Object.entries(state.list).reduce((next, [key, timer]) => {
      const located = isAsking(timer) ? addPosition(timer, update) : timer
      if (located === timer) return next
      // What was refused goes out again only when its member wants that.
      return (timer.refusal ? put : store)(next, key, located)
    }, state)

/** What the device kept of the last run. What was on its way to the server goes out once more. */
function load(state: ActiveTimersState, stored: object): ActiveTimersState {
  const cached = getActiveTimersSafe(stored as Partial<RootState>)
  if (!cached) return state
  const list = { ...cached.list }
  const updates = { ...cached.updates }
  for (const [key, { status }] of Object.entries(updates)) {
    if (!syncInProgress(status)) continue
    updates[key] = { status: SyncStatus.PENDING }
    const timer = list[key]
    if (timer) list[key] = { ...timer, syncStatus: SyncStatus.PENDING }
  }
  const isSettled = !isErrorViewMode(cached.mode) && cached.mode !== ViewMode.LOADING_MORE
  return {
    ...state,
    ...cached,
    isLoadingPage: false,
    err: null,
    mode: isSettled ? cached.mode : ViewMode.SUCCESS,
    list: { ...state.list, ...list },
    updates: { ...state.updates, ...updates },
  }
}

const reduceOwn = reduceCases<ActiveTimersState>([
  on(startTimer, start),
  on(pauseTimer, end('pauseTimerReducer', false)),
  on(stopTimer, end('stopTimerReducer', true)),
  on(retryTimer, change(store)),
  on(timerRemoved, change(drop)),
  on(
    updateTimerGps,
    locate(({ gpsStatus }) => gpsStatus === GpsStatus.REQUESTING),
  ),
  on(updatePosition, locate(isGpsItem)),
  on(loadStoredState, load),
])

/**
 * The server may tell of a new timer before it has answered the device that made it. And the device may
 * bring a new timer back that has got its id since: then what was changed in either is sent.
 */
function joinTwins(state: ActiveTimersState): ActiveTimersState {
  return Object.entries(state.list).reduce((next, [key, timer]) => {
    const { requestId = key } = timer
    const draft = requestId === key ? undefined : next.list[requestId]
    if (!draft) return next
    const isChanged = Object.hasOwn(next.updates ?? {}, key)
    const alone = drop(next, isChanged ? requestId : key)
    return isChanged ? store(alone, key, joinTimers(draft, timer)) : alone
  }, state)
}

export function activeTimers(state: ActiveTimersState = initialState, action: ReduxAction) {
  const payload = action.payload as UpdateSyncStatusPayload<ActiveTimer>
  if (
    action.type === reduxList.actions.updateSyncStatus.TYPE &&
    payload.syncStatus === SyncStatus.UNRECOVERABLE
  )
    return keepRefused(state, payload)
  const next = reducer(reduceOwn(state, action), action)
  return next.list === state.list ? next : joinTwins(next)
}
