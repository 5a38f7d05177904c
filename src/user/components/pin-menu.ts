/*
 * Opens the context menu of a pin, which offers to remove it and, where that makes sense, to start
 * a timer for its target. What is offered is decided from the state passed in, when the menu
 * opens; the actions themselves are dispatched when an entry is chosen.
 */
import { showContextMenu } from '~/core-components/overlays/context-menu'
import { getLinkId } from '~/core-utilities/links'
import type { PinRecord } from '~/priorities/pin-record'
import { autoList, pinnedList } from '~/priorities/store/lists'
import { targetIsTask } from '~/priorities/target-is-task'
import { USER_PRIORITY } from '~/priorities/user-priority'
import type { ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'
import { canStartTimer } from '~/tasks/task-dates'
import { buildStartTimerPayload } from '~/timers/start-timer'
import { startTimer } from '~/timers/store/actions'
import { findByTarget, getActiveTimers } from '~/timers/store/selectors'

/** Also a timer that was stopped counts until the server has taken it in. */
const hasTimer = (state: RootState, { target }: PinRecord) =>
  findByTarget(
    target?.collection ?? '',
    getLinkId({ target }, 'target') ?? '',
    true,
  )(getActiveTimers(state).list) !== undefined

/** What can be done with a pin. */
export function openPinMenu(
  state: RootState,
  dispatch: (action: ReduxAction) => unknown,
  pin: PinRecord,
) {
  const { id, priority, target, metadata } = pin
  // The payload is built when the entry is chosen. Without a target, or if no payload comes of it,
  // nothing is dispatched.
  const start = () => {
    const payload = target && buildStartTimerPayload(target, metadata?.parentName)
    if (payload) dispatch(startTimer(payload))
  }
  // A pin is removed from the list it stands in: AUTO_PINNED means the auto list, any other
  // priority the pinned one.
  const { deleteItem } = (priority === USER_PRIORITY.AUTO_PINNED ? autoList : pinnedList).actions
  // All three must hold: the target is a task, its status allows a timer, and none is found for it
  // yet. Otherwise the entry is left out, not shown as disabled.
  const mayStart = targetIsTask(target) && canStartTimer(target?.status) && !hasTimer(state, pin)
  dispatch(
    showContextMenu({
      titleMessageId: 'default.options.context.title.label',
      titleMessageParams: { name: 'Pin' },
      cancelMessageId: 'defaults.context.cancel.label',
      actions: [
        ...(mayStart ? [{ messageId: 'user.home.timer.start.label', action: start } as const] : []),
        {
          messageId: 'user.home.priorities.remove.label',
          action: () => dispatch(deleteItem({ id })),
        },
      ],
    }),
  )
}
