/*
 * Folds the actions of one observed record into its slice. A start is handled first, because its
 * id may differ from the slice's; a told record is matched by the id in its payload; what remains
 * must carry the slice's id in its meta before the table of cases sees it.
 */
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { ViewMode } from '~/state/enums'
import { isOutdated, mergeTold, type ToldRecord, tellRecord } from '~/state/told-record'
import type { ItemSettings } from './item-options'
import type {
  InitItemPayload,
  ItemMarks,
  ItemMeta,
  ItemPayload,
  ReduxObservableItemActions,
  ReduxObservableItemState,
} from './item-state'

export type ReduxObservableItemReducers<Item> = ReturnType<typeof buildReducer<Item>>

/**
 * The reducer of one observed record. An action for another record than the slice's, such as a late
 * answer, leaves the very same slice.
 */
export function buildReducer<Item>(
  actions: ReduxObservableItemActions<Item>,
  { initialState: others, useDelete, logger }: ItemSettings<Item>,
) {
  type State = ReduxObservableItemState<Item>

  // A feature's own first values come after the four built-in ones and so can replace them, but
  // `isDeleting` comes last and starts as false where deletion is in use.
  const initialState: State = {
    init: false,
    mode: ViewMode.LOADING,
    id: null,
    err: null,
    ...others,
    ...(useDelete && { isDeleting: false }),
  }

  // A missing meta gives undefined, which does not equal the null id of an unstarted slice, so an
  // action without an address changes nothing.
  const hasValidId = (state: State, { meta }: ReduxAction) =>
    (meta as ItemMeta | undefined)?.id === state.id

  /** A start for another record without an end before it leaves the slice not started. */
  const initialise = (state: State, { id, existingItem }: InitItemPayload<Item>): State => {
    const isMoved = state.init && state.id !== id
    if (isMoved)
      logger.error(
        { id },
        'redux-observable-item reducer initItem called with new id without destroyItem first.',
      )
    // The order of the spreads matters. A first start sets LOADING, which an existing copy then
    // turns to SUCCESS. A second start of 't1' keeps item and mode, while 't2' opened over 't1'
    // gives the first values with id 't2', so the old record does not show under the new id.
    return {
      ...(isMoved ? initialState : state),
      id,
      ...(!state.init && { init: true, mode: ViewMode.LOADING, err: null }),
      ...(existingItem && { item: existingItem, mode: ViewMode.SUCCESS }),
    }
  }

  // An answer that `isOutdated` finds behind the held record does not replace it, yet the slice
  // still leaves its loading or error state, because the server has answered.
  const show = (state: State, { item }: ItemPayload<Item>): State => ({
    ...state,
    item: isOutdated(item as object, state.item ?? {}) ? state.item : item,
    mode: ViewMode.SUCCESS,
    err: null,
    trouble: undefined,
  })

  const mark = (state: State, marks: ItemMarks): State => ({
    ...state,
    isDeleting: marks.isDeleting,
    item: { ...(state.item as Item), ...marks },
  })

  const reduceAddressed = reduceCases<State>([
    on(actions.hydrateState, (_state, cached) => cached),
    on(actions.loadItemSuccess, show),
    on(actions.syncItemSuccess, show),
    on(actions.loadItemError, (state, { err, mode }) => ({
      ...state,
      err,
      mode,
      trouble: undefined,
    })),
    on(actions.loadItemDelay, (state, { mode }) => ({ ...state, trouble: mode })),
    on(actions.retryItem, (state) => ({ ...state, trouble: undefined })),
    on(actions.destroyItem, () => initialState),
    on(actions.deleteItem, (state) => mark(state, { isDeleting: true })),
    on(actions.deleteItemError, (state, { err }) =>
      state === initialState ? state : mark(state, { isDeleting: false, deleteItemError: err }),
    ),
  ])

  const takeTold = (state: State, told: ToldRecord): State =>
    state.item && state.id === told.id
      ? { ...state, item: mergeTold(state.item as Item & object, told) }
      : state

  const reducer = (state: State = initialState, action: ReduxAction): State => {
    if (action.type === actions.initItem.TYPE)
      return initialise(state, action.payload as InitItemPayload<Item>)
    if (action.type === tellRecord.TYPE) return takeTold(state, action.payload as ToldRecord)
    return hasValidId(state, action) ? reduceAddressed(state, action) : state
  }

  return { initialState, reducer, hasValidId }
}
