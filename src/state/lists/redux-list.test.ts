/*
 * Checks what the declaration of a list demands, which defaults it fills in, and how its items are
 * sorted and hidden. The cases start from the valid settings of `declareList` and override just
 * what they are about, so a failure points at that setting.
 */
import { describe, expect, it } from 'vitest'
import { declareList, row } from './test-list'

type Settings = NonNullable<Parameters<typeof declareList>[0]>

describe('the declaration of a list', () => {
  const localForage = { getItem: async () => null, setItem: async () => {} }

  // The first entry of a row is the end of the expected message, the second the settings that
  // bring it about.
  it.each<[string, Settings]>([
    ['defaultFilterOptions', { useFilterOptions: true }],
    ['applySortOptions', { useSortOptions: true, defaultSortOptions: {} as never }],
    ['syncNotifier', { syncNotifier: undefined }],
    ['function listPath', { listPath: 'people' }],
    ['string listPath', { hasParentId: false }],
    ['deleteItemPath', { useDelete: true, deleteItemPath: undefined }],
    ['syncModelPath', { useSyncUpdates: true }],
    ['syncModelActionsTypes', { useSyncUpdates: true, syncModelPath: () => '' }],
    ['localForage instance', { cacheOptions: {} as never }],
    ['cacheOptions.getKey', { cacheOptions: { localForage } }],
  ])('fails without %s', (missing, settings) => {
    expect(() => declareList(settings)).toThrow(`ReduxListEpics missing required ${missing}`)
  })

  it('fills what is left open, and keeps what is chosen', () => {
    // A page size of null counts as chosen and is kept; only what is absent gets a default.
    // `useFiltering` is asked for here, yet comes out false.
    const { options } = declareList({
      pageSize: null as never,
      useFiltering: true,
      cacheOptions: { localForage, getKey: (id) => id },
    })
    expect(options).toMatchObject({
      pageSize: null,
      syncPageSize: 500,
      useFiltering: false,
      hasParentId: true,
      cacheOptions: { localForage, throttle: 1000 },
    })
  })

  it('sorts by the order given, also when the member cannot choose one', () => {
    const { options, reducers } = declareList({
      applySortOptions: (items) => items.sort((a, b) => b.name.localeCompare(a.name)),
    })
    // `b` is marked as hidden, which must count only while the list is filtered: unfiltered it
    // still shows between `c` and `a`.
    const list = { a: row('a'), b: { ...row('b'), isVisible: false }, c: row('c') }
    const shown = (isFiltered: boolean) =>
      options
        .listToArray(options, { ...reducers.initialState, isFiltered, list })
        .map(({ id }) => id)
    expect(shown(false)).toEqual(['c', 'b', 'a'])
    expect(shown(true)).toEqual(['c', 'a'])
  })
})
