import type { ReduxObservableListState } from './list-state'

const pickItems = <Item, FilterOptions>(
  slice: ReduxObservableListState<Item, FilterOptions>,
  areUnsent: boolean,
) => {
  const { list, updates = {} } = slice
  const picked = Object.entries(list).filter(([id]) => Object.hasOwn(updates, id) === areUnsent)
  return { ...slice, list: Object.fromEntries(picked) }
}

/** What was changed on the device and has not reached the server. */
export const onlyUnsent = <Item, FilterOptions>(
  slice: ReduxObservableListState<Item, FilterOptions>,
) => pickItems(slice, true)

/** What the server knows. */
export const withoutUnsent = <Item, FilterOptions>(
  slice: ReduxObservableListState<Item, FilterOptions>,
) => (slice.updates ? { ...pickItems(slice, false), updates: {} } : slice)
