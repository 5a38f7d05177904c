/*
 * Configures the list of active timers that device and server keep in step. The options name the
 * actions that change a timer, clean what the server sends through `withoutMarks`, decide through
 * `isNextOfTarget` when a change may go out, and sort the latest change to the top. The reducer
 * and the actions of `reduxList` are built from these options, and `componentOptions` adapts them
 * for screens.
 */
import { buildUserChannelSyncNotifier } from '~/domain/sync-notifiers'
import { updatePosition } from '~/settings/tracking/actions'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { SyncStatus } from '~/state/enums'
import { defaultParseList } from '~/state/lists/answers'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ListItem, ReduxObservableListState } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { SYNC_MODEL_PATH } from '~/state/requests/sync-paths'
import type { ActiveTimer } from '~/timers/active-timer'
import { logger } from '~/timers/logger'
import { ACTIVE_TIMERS_COLLECTION } from '~/timers/names'
import { pauseTimer, retryTimer, startTimer, stopTimer } from './actions'
import { handleProcessingConflict, syncModel, withoutMarks } from './merge-timer'
import { getActiveTimers, removeStopped } from './selectors'

type Timer = ListItem<ActiveTimer>

/** What the server has not answered yet counts as the latest. */
const getChangeTime = ({ lastUpdated }: Timer) =>
  lastUpdated === undefined ? Number.POSITIVE_INFINITY : new Date(lastUpdated).getTime()

/**
 * Equal times are settled first, because infinity minus infinity is NaN, which a sort can not use.
 * Otherwise the later one leads: 100 against 200 gives 100, so `b` comes first, and an unanswered
 * timer stands before both.
 */
const compareChanges = (a: Timer, b: Timer) => {
  const [timeOfA, timeOfB] = [getChangeTime(a), getChangeTime(b)]
  return timeOfA === timeOfB ? 0 : timeOfB - timeOfA
}

/**
 * A timer without intervals counts as begun at 0, before all that have a real start.
 */
export const getStart = ({ intervals }: ActiveTimer) => intervals[0]?.start ?? 0

/**
 * The server joins what overlaps on one task. So it hears of a stop before it hears of what was
 * started after it.
 */
function isNextOfTarget(
  timer: Timer,
  { list, updates = {} }: ReduxObservableListState<ActiveTimer>,
) {
  const { collection, id } = timer.target
  // If one timer began at 9:00 and a second one on the same task at 10:00, the second waits while
  // the first still has an update. An unrecoverable update does not hold it back, since that one
  // stays until the member decides. The strict comparison keeps a timer from waiting for itself.
  return !Object.entries(updates).some(([key, { status }]) => {
    const other = list[key]
    return (
      other?.target.id === id &&
      status !== SyncStatus.UNRECOVERABLE &&
      other.target.collection === collection &&
      getStart(other) < getStart(timer)
    )
  })
}

/** The member's timers that run or are paused. */
export const reduxList = new ReduxList<ActiveTimer>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getActiveTimers,
  hasParentId: false,
  listPath: ACTIVE_TIMERS_COLLECTION,
  parseList: (timers) => defaultParseList(timers.map(withoutMarks)),
  parseSyncList: (changes) =>
    Object.fromEntries(
      Object.entries(changes).map(([id, timer]) => [id, timer && withoutMarks(timer)]),
    ),
  syncModelPath: `${ACTIVE_TIMERS_COLLECTION}/${SYNC_MODEL_PATH}`,
  useSyncUpdates: true,
  canSyncCreate: true,
  syncModel,
  syncModelActionsTypes: [startTimer, pauseTimer, stopTimer, retryTimer, updatePosition].map(
    ({ TYPE }) => TYPE,
  ),
  mayBeSent: isNextOfTarget,
  syncNotifier: buildUserChannelSyncNotifier(ACTIVE_TIMERS_COLLECTION),
  isProcessing: () => true,
  handleProcessingConflict,
  applySortOptions: (timers) => timers.sort(compareChanges),
  logger,
})

/**
 * A stopped timer stays in the state while its stop is still to be sent, so screens get the list
 * without it.
 */
export const componentOptions = applyDefaultReduxListComponentOptions(reduxList.options, {
  listTransform: removeStopped,
  autoInit: false,
})
