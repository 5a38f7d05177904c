/*
 * Folds a batch of changes, keyed by item id, into the state of a list. Each change is first
 * checked against the held item for being outdated, then for whether the device is still busy with
 * that item; only a busy item goes through the conflict rule, and others are simply replaced. The
 * result is a new state whose error is cleared.
 */
import { copyItems } from '~/state/lists/item-maps'
import type { ListSettings } from '~/state/lists/list-options'
import type {
  ItemChanges,
  ItemMap,
  ListItem,
  ReduxObservableListState,
} from '~/state/lists/list-state'
import { isOutdated } from '~/state/told-record'

/** Brings items from the server into a list without losing what is being changed on the device. */
export function buildMerging<Item, FilterOptions>(
  options: ListSettings<Item, FilterOptions>,
  isVisible: (
    item: ListItem<Item>,
    state: ReduxObservableListState<Item, FilterOptions>,
  ) => boolean,
) {
  type State = ReduxObservableListState<Item, FilterOptions>
  type Incoming = ListItem<Item> | null
  const { useDelete, isProcessing, handleProcessingConflict } = options

  const isInUse = (item: ListItem<Item>, state: State) =>
    isProcessing?.(item, options, state) || (useDelete && item.isDeleting === true)

  const settleConflict = (oldItem: ListItem<Item>, newItem: Incoming, state: State): Incoming => {
    if (handleProcessingConflict) return handleProcessingConflict(oldItem, newItem, options, state)
    // Without a handler of its own, a removal wins even over an item that is still being
    // processed.
    if (!newItem) return null
    // What was changed on the device stands until the server has taken it.
    if (isProcessing?.(oldItem, options, state)) return { ...newItem, ...oldItem }
    // Reached for an item that is being deleted but not processed: held { name: 'a', isDeleting:
    // true } with incoming { name: 'b' } gives name 'b', still marked as deleting.
    return { ...oldItem, ...newItem, isDeleting: oldItem.isDeleting }
  }

  const mergeItems = (state: State, changes: ItemChanges<Item> = {}): ItemMap<Item> => {
    const ids = Object.keys(changes)
    // An empty batch hands back the same map, so a comparison by reference sees no change.
    if (ids.length === 0) return state.list
    const list = copyItems(state.list)
    for (const id of ids) {
      const held = list[id]
      const change = changes[id] ?? null
      // A removal carries nothing to compare, so it is never skipped as outdated.
      if (held && change && isOutdated(change, held)) continue
      const item = held && isInUse(held, state) ? settleConflict(held, change, state) : change
      // Null comes from the change itself or from the conflict rule. Visibility is worked out
      // against the state from before the merge.
      if (!item) delete list[id]
      else list[id] = state.isFiltered ? { ...item, isVisible: isVisible(item, state) } : item
    }
    return list
  }

  /** Null removes an item. */
  return (state: State, { list }: { list?: ItemChanges<Item> }): State => ({
    ...state,
    list: mergeItems(state, list),
    err: null,
  })
}
