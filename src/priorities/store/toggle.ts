/*
 * Moves a pin between the two lists before the server has answered, and settles or undoes the move
 * afterwards. The level in the payload chooses the list: the wanted level for a press and for
 * success, the former one for an error. While the answer is awaited the moved pin carries
 * `isToggling`, which tells it from a copy that a sync brought.
 */
import { AUTO_LIST_NAME, PINNED_LIST_NAME } from '~/priorities/names'
import type { PinRecord } from '~/priorities/pin-record'
import { USER_PRIORITY } from '~/priorities/user-priority'
import type { ListItem } from '~/state/lists/list-state'
import type { TogglePinPayload } from './actions'
import type { PrioritiesState } from './selectors'

type ListName = typeof AUTO_LIST_NAME | typeof PINNED_LIST_NAME
type Pin = ListItem<PinRecord>

/** The list of a level, and the other one. */
const listsOf = (priority: number): [ListName, ListName] =>
  priority === USER_PRIORITY.PINNED
    ? [PINNED_LIST_NAME, AUTO_LIST_NAME]
    : [AUTO_LIST_NAME, PINNED_LIST_NAME]

/**
 * Takes the pin out first, so a pin that is set goes to the end of the map; null only takes it
 * out.
 */
const setPin = (state: PrioritiesState, name: ListName, id: string, pin: Pin | null) => {
  const { [id]: _former, ...others } = state[name].list
  const list = (pin ? { ...others, [id]: pin } : others) as Record<string, Pin>
  return { ...state, [name]: { ...state[name], list } }
}

/**
 * Removes the key itself, as success looks for its presence.
 */
const settle = ({ isToggling: _settled, ...pin }: Pin) => pin as Pin

const move = (state: PrioritiesState, { id, priority }: TogglePinPayload, isToggling: boolean) => {
  const [to, from] = listsOf(priority)
  const pin = state[from].list[id]
  // Nothing happens when the pin is not in the old list or already stands in the new one, so a
  // repeated press changes nothing.
  if (!pin || state[to].list[id]) return state
  // Spreading false adds no key, so a pin that is moved back carries no flag.
  const moved = { ...settle(pin), priority, ...(isToggling && { isToggling }) }
  return setPin(setPin(state, from, id, null), to, id, moved)
}

/** The pin stands in its new list while the server is asked. */
export const togglePinReducer = (state: PrioritiesState, payload: TogglePinPayload) =>
  move(state, payload, true)

export const togglePinSuccessReducer = (
  state: PrioritiesState,
  { id, priority }: TogglePinPayload,
) => {
  const [name] = listsOf(priority)
  const pin = state[name].list[id]
  return pin && 'isToggling' in pin ? setPin(state, name, id, settle(pin)) : state
}

/** Back to where it came from; a sync may have put it there again already. */
export const togglePinErrorReducer = (state: PrioritiesState, payload: TogglePinPayload) => {
  // For a refused pinning the payload says level 1, so home is the automatic list and the other
  // one is the pinned list.
  const [home, other] = listsOf(payload.priority)
  const { id } = payload
  const [back, away] = [state[home].list[id], state[other].list[id]]
  if (!back) return move(state, payload, false)
  // With the pin home already, only a copy that is still toggling is dropped.
  return away?.isToggling ? setPin(state, other, id, null) : state
}
