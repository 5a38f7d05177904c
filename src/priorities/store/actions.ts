import { PRIORITIES_LIST_NAME } from '~/priorities/names'
import type { PinRecord } from '~/priorities/pin-record'
import { getNextPriority, USER_PRIORITY } from '~/priorities/user-priority'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { autoList, pinnedList } from './lists'

export interface TogglePinPayload {
  id: string
  priority: number
}

const create = <Payload = object>(type: string) =>
  makeActionCreator<Payload>(PRIORITIES_LIST_NAME, type)

/** Takes what is done off both lists. */
export const sweepList = create('SWEEP_LIST')
export const sweepListSuccess = create('SWEEP_LIST_SUCCESS')
export const sweepListError = create<{ err: unknown }>('SWEEP_LIST_ERROR')

/** With the level that is asked for. */
export const togglePin = create<TogglePinPayload>('TOGGLE_PIN')
export const togglePinSuccess = create<TogglePinPayload>('TOGGLE_PIN_SUCCESS')
/** With the level from before. */
export const togglePinError = create<TogglePinPayload>('TOGGLE_PIN_ERROR')

interface PinPress extends TogglePinPayload {
  model: Pick<PinRecord, 'serverPriority'>
}

/** A pin moves to the other list or, where the server wants nothing of it, goes. */
export const buildTogglePinCreator =
  (deleteItem: (payload: { id: string }) => ReduxAction) =>
  ({ model, id, priority }: PinPress): ReduxAction =>
    getNextPriority(priority, model.serverPriority) === USER_PRIORITY.NONE
      ? deleteItem({ id })
      : togglePin({ id, priority })

export const autoPrioritiesListActions = {
  ...autoList.actions,
  togglePin: buildTogglePinCreator(autoList.actions.deleteItem),
}

export const pinnedPrioritiesListActions = {
  ...pinnedList.actions,
  togglePin: buildTogglePinCreator(pinnedList.actions.deleteItem),
}
