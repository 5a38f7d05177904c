/*
 * Runs one told action through the reducers of a list and of a single item that both hold HELD,
 * with no store between them. Each case sets the told time against HELD's 5: 6 is news and changes
 * the status, 4 is older and changes nothing. The same states then meet a late load and a record
 * that they do not hold.
 */
import { expect, it } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import type { ReduxObservableItemState } from './items/item-state'
import { ReduxItem } from './items/redux-item'
import { declareList, notifyOf, type Row } from './lists/test-list'
import { tellRecord } from './told-record'

const HELD = { id: 'a', name: 'Mast', ETag: 'v1', status: 'pending', lastUpdated: 5 }

const { actions: list, reducers: listReducers } = declareList()
const { actions: item, reducers: itemReducers } = new ReduxItem<Row>({
  baseApiUrl: 'B',
  prefix: '@@person',
  getState: (state) => state as unknown as ReduxObservableItemState<Row>,
  itemPath: (id) => `people/${id}`,
  itemSyncPath: (id) => `people/${id}`,
  deleteItemPath: (id) => `people/${id}`,
  syncNotifier: notifyOf(),
  logger: {} as Logger,
})

const startList = () => {
  const started = listReducers.reducer(undefined, list.initList({ parentId: 'p1' }))
  return listReducers.reducer(started, list.loadSuccess({ list: { a: HELD } }, { parentId: 'p1' }))
}
const startItem = () =>
  itemReducers.reducer(undefined, item.initItem({ id: 'a', existingItem: HELD }))

it.each([
  ['shows it at once, as the version that the next sync renews', 6, 'submitted'],
  ['keeps what it has heard since', 4, 'pending'],
])('what holds a record that the server tells of %s', (_what, lastUpdated, status) => {
  const tell = (id: string) => tellRecord({ id, lastUpdated, ...{ status: 'submitted' } })
  // The version stays v1 even when the status changes.
  const shown = expect.objectContaining({ name: 'Mast', ETag: 'v1', status })
  expect(listReducers.reducer(startList(), tell('a')).list).toEqual({ a: shown })
  expect(itemReducers.reducer(startItem(), tell('a')).item).toEqual(shown)

  // An answer asked for before the change still says 5. After news of 6 it is outdated (5 < 6), so
  // "submitted" stays; after 4 nothing was marked as told, and the load's "pending" counts.
  const late = { a: { ...HELD, ETag: 'v0' } }
  const synced = listReducers.reducer(
    listReducers.reducer(startList(), tell('a')),
    list.loadSuccess({ list: late }, { parentId: 'p1' }),
  )
  expect(synced.list.a).toMatchObject({ status })

  const [others, other] = [startList(), startItem()]
  // `toBe` asks for the very same object: an id that is not held must not even produce a copy of
  // the state.
  expect(listReducers.reducer(others, tell('b'))).toBe(others)
  expect(itemReducers.reducer(other, tell('b'))).toBe(other)
})
