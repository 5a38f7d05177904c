/*
 * Joins the reducers of the two pin lists into one, because a pin can move from one list to the
 * other. Actions that concern both lists are handled here with the whole priorities state at hand;
 * the others go on to the reducers of the single slices. Page loads are sorted by level first and
 * then given to each list's own load reducer. Sweeps, pin presses and news about a record use the
 * helpers of the neighbouring modules.
 */
import { AUTO_LIST_NAME, PINNED_LIST_NAME } from '~/priorities/names'
import type { PinRecord } from '~/priorities/pin-record'
import { USER_PRIORITY } from '~/priorities/user-priority'
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { changeItems } from '~/state/lists/item-maps'
import type { LoadSuccessPayload } from '~/state/lists/list-actions'
import type { ItemChanges } from '~/state/lists/list-state'
import type { SliceReducer } from '~/state/slices'
import { mergeTold, type ToldRecord, tellRecord } from '~/state/told-record'
import {
  sweepList,
  sweepListError,
  sweepListSuccess,
  togglePin,
  togglePinError,
  togglePinSuccess,
} from './actions'
import { autoList, pinnedList } from './lists'
import type { PinListState, PrioritiesState } from './selectors'
import { sweepListReducer, sweepListSuccessReducer, withList } from './sweep'
import { togglePinErrorReducer, togglePinReducer, togglePinSuccessReducer } from './toggle'

const LISTS = { [AUTO_LIST_NAME]: autoList, [PINNED_LIST_NAME]: pinnedList }
type ListName = keyof typeof LISTS
/**
 * Level NONE has no entry, so a pin of that level is put into neither list.
 */
const LEVELS: [ListName, number][] = [
  [AUTO_LIST_NAME, USER_PRIORITY.AUTO_PINNED],
  [PINNED_LIST_NAME, USER_PRIORITY.PINNED],
]

/**
 * Turns a change of one list into a change of the state, made to both lists with the same payload.
 */
const inBoth =
  <Payload>(change: (slice: PinListState, payload: Payload) => PinListState) =>
  (state: PrioritiesState, payload: Payload) => ({
    ...state,
    [AUTO_LIST_NAME]: change(state[AUTO_LIST_NAME], payload),
    [PINNED_LIST_NAME]: change(state[PINNED_LIST_NAME], payload),
  })

/** What a page brings stands in the list of its level, whichever list asked for it. */
const loadInto =
  (primary: ListName) =>
  (state: PrioritiesState, { list }: LoadSuccessPayload<PinRecord>): PrioritiesState => {
    // Take a page of the automatic list with a at level 2 and b at level 0, both standing in that
    // list. The automatic list gets null for both, the pinned list gets a, and b is passed over
    // there because it was not in it.
    const changed = LEVELS.flatMap(([name, level]) => {
      const changes: ItemChanges<PinRecord> = {}
      for (const [id, pin] of Object.entries(list)) {
        // A pin of another level is taken out only where it stands now. A bare null has no level,
        // so it counts just for the list that asked.
        if (pin?.priority === level) changes[id] = pin
        else if (pin ? id in state[name].list : name === primary) changes[id] = null
      }
      // A list without changes keeps its slice object.
      if (Object.keys(changes).length === 0) return []
      // Load actions no longer reach the list's own reducer by themselves, so it is called here
      // with this list's share of the page.
      const { actions, reducers } = LISTS[name]
      const action = actions.loadSuccess({ list: changes })
      return [[name, reducers.loadSuccessReducer(state[name], action)]]
    })
    return changed.length > 0 ? { ...state, ...Object.fromEntries(changed) } : state
  }

/**
 * Several pins may point at the same record, so the whole list is gone through. A pin without a
 * target stays as it is.
 */
const takeTold = (slice: PinListState, told: ToldRecord) =>
  withList(
    slice,
    changeItems(slice.list, (pin) =>
      pin.target?.id === told.id ? { ...pin, target: mergeTold(pin.target, told) } : pin,
    ),
  )

const CASES = [
  on(autoList.actions.loadSuccess, loadInto(AUTO_LIST_NAME)),
  on(pinnedList.actions.loadSuccess, loadInto(PINNED_LIST_NAME)),
  on(
    sweepList,
    inBoth((slice) => sweepListReducer(slice, true)),
  ),
  on(sweepListSuccess, inBoth(sweepListSuccessReducer)),
  on(
    sweepListError,
    inBoth((slice) => sweepListReducer(slice, false)),
  ),
  on(tellRecord, inBoth(takeTold)),
  on(togglePin, togglePinReducer),
  on(togglePinSuccess, togglePinSuccessReducer),
  on(togglePinError, togglePinErrorReducer),
]

/**
 * These types are kept away from the single reducers, so a case added above has to do the whole
 * work for its action.
 */
const ofBoth = new Set(CASES.map(([type]) => type))
const reduceBoth = reduceCases<PrioritiesState>(CASES)

/** Both lists, between which pins move. */
export const joinLists =
  (reduceEach: SliceReducer<PrioritiesState>) =>
  (state: PrioritiesState | undefined, action: ReduxAction) =>
    state && ofBoth.has(action.type) ? reduceBoth(state, action) : reduceEach(state, action)
