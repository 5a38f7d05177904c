/*
 * Lists the member's timers and turns clicks on a row into store actions. The fuse wrapper adds
 * the connection state and the handlers to the host's props, the list container inside it supplies
 * the timers with their mode and the user's id, and the view makes a row of each. Changes come
 * back through the store, so the view alters nothing itself.
 */
import { clsx } from 'clsx'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import { listAnimation, RowsWithStatus } from '~/core-components/lists/list'
import { AnimatedRows } from '~/core-components/lists/list/animated-rows'
import { serverNow } from '~/core-utilities/server-time'
import { fuse } from '~/state/components/fuse'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { getIsOnline } from '~/state/server/server-status'
import type { ActiveTimer } from '~/timers/active-timer'
import { removeTimer, retryTimer, startTimer } from '~/timers/store/actions'
import { componentOptions, reduxList } from '~/timers/store/active-timers-list'
import { buildTimerCommands } from '~/timers/task-timer'
import { ActiveTimerItem, type TimerActions } from './active-timer-item'

type Timer = ListItem<ActiveTimer>

interface ActiveTimerListHost {
  wrapperClassName?: string
  overlayClassName?: string
  itemClassName?: string
  showNoDataIcon?: boolean
  placeholderTitle?: string
  onClickItem?(event: unknown, timer: ActiveTimer): unknown
  onItemContextMenu?(event: unknown, timer: ActiveTimer): unknown
}

/**
 * What the view gets besides the list's own props; a host passes only the ActiveTimerListHost
 * part.
 */
type SuppliedHost = ActiveTimerListHost & TimerActions & { isReached: boolean }

/** A timer that was started here keeps its row when the server gives it an id. */
const getKey = ({ id, requestId, user }: Timer, userId: string | null) =>
  (requestId && (!user || user === userId) ? requestId : id) ?? ''

/**
 * What is not named here stays in "row" and goes to each item as it is, which is how isReached and
 * the five handlers reach the rows. A new prop for the items needs no change here, but one meant
 * for the list alone must be taken out by name.
 */
const ActiveTimerListView = ({
  wrapperClassName,
  overlayClassName,
  itemClassName,
  showNoDataIcon,
  placeholderTitle = 'No active timers.',
  onClickItem,
  onItemContextMenu,
  list,
  mode,
  userId,
  ...row
}: SuppliedHost & ListProps<Timer>) => {
  // Built ahead of the markup because the keys are read back from these elements for AnimatedRows,
  // which keeps keys and rows in the same order and number.
  const rows = list.map((timer) => (
    <ActiveTimerItem
      key={getKey(timer, userId)}
      className={itemClassName}
      model={timer}
      onClick={onClickItem}
      onContextMenu={onItemContextMenu}
      {...row}
    />
  ))
  return (
    <div className={clsx('ActiveTimerList', wrapperClassName)}>
      <RowsWithStatus
        hasRows={rows.length > 0}
        overlayClassName={overlayClassName}
        mode={mode}
        showNoDataIcon={showNoDataIcon}
        noDataLabel={placeholderTitle}
      >
        <div className="list">
          <AnimatedRows
            name={listAnimation.name}
            keys={rows.map(({ key }) => String(key))}
            rows={rows}
          />
        </div>
      </RowsWithStatus>
    </div>
  )
}

/** The member's timers that run or are paused. They load and end with the session, not with a screen. */
export const ActiveTimerList = fuse<ActiveTimerListHost, SuppliedHost>(
  (state$, dispatch) => (props$) => {
    // Pause and stop take the whole timer, so they serve as handlers directly; the other three
    // send only its ids.
    const { pause, stop } = buildTimerCommands(dispatch)
    const handlers: TimerActions = {
      // The timer exists already, so the payload leaves out the target and parent that a new one
      // needs. Both ids go along because a timer has only its requestId until the server first
      // answers. The time is read at the click.
      onStartTimer: ({ id, requestId }) =>
        dispatch(startTimer({ id, requestId, startedAt: serverNow() })),
      onPauseTimer: pause,
      onStopTimer: stop,
      onRetryTimer: ({ id, requestId }) => dispatch(retryTimer({ id, requestId })),
      onRemoveTimer: ({ id, requestId }) => dispatch(removeTimer({ id, requestId })),
    }
    // The store emits on every change; only a change of the connection gets past this, so other
    // changes don't render the list again from here.
    const isReached$ = state$.pipe(map(getIsOnline), distinctUntilChanged())
    // Emits once both sources have a value. The handlers come last, so they win over host props of
    // the same name, and they stay the same functions from one emission to the next.
    return combineLatest([props$, isReached$]).pipe(
      map(([props, isReached]) => ({ ...props, isReached, ...handlers })),
    )
  },
)(ReduxListStreamedContainer(ActiveTimerListView, reduxList, componentOptions))
