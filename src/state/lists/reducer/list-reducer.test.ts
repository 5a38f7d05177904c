/*
 * Drives the list reducer with plain actions, without streams or a server, and checks the slices
 * that come out. The first group covers parents, paging, filters, syncs and deletions; the second
 * covers changes made on the device and their way to the server. start and startWithDraft build
 * the slices that tests begin from, and later steps feed an earlier slice back into reduce. Where
 * toBe is used on a slice, map or item, identity itself is the rule under test.
 */
import { describe, expect, it, vi } from 'vitest'
import { SyncStatus, ViewMode } from '~/state/enums'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { declareList, row } from '~/state/lists/test-list'

const at = { parentId: 'p1' }

/** A started list of parent p1 that holds the named items. */
const start = (settings: Parameters<typeof declareList>[0] = {}, ids: string[] = []) => {
  const { actions, options, reducers } = declareList(settings)
  const reduce = reducers.reducer
  const list = Object.fromEntries(ids.map((id) => [id, row(id)]))
  // initList has to come first, since the parent check would refuse loadSuccess while the slice's
  // parentId is still null.
  const started = reduce(undefined, actions.initList({ parentId: 'p1' }))
  return {
    actions,
    reducers,
    reduce,
    logger: options.logger,
    state: reduce(started, actions.loadSuccess({ list }, at)),
  }
}

/**
 * currentPage is the page just loaded, counted from 0, so the reducer stores 1 after this answer.
 */
const page = { hasMore: true, currentPage: 0, total: 45 }

describe('a list slice', () => {
  it('ignores what is meant for another parent, and says so by its identity', () => {
    const { actions, reduce, reducers, state } = start({ useDelete: true }, ['a'])
    const ignored = [
      actions.destroyList({}, { parentId: 'p2' }),
      actions.loadSuccess({ list: { a: null } }),
      actions.deleteItem({ id: 'b' }, at),
      { type: 'other', payload: {} },
    ]
    // In turn: a wrong parent, no meta at all, an id that the list lacks, and an unknown type.
    for (const action of ignored) expect(reduce(state, action)).toBe(state)
    expect(reduce(state, actions.destroyList({}, at))).toBe(reducers.initialState)
    // A slice not yet started has parentId null, so the meta matches here, and what keeps the
    // slice is the absent item.
    expect(reduce(undefined, actions.deleteItem({ id: 'a' }, { parentId: null }))).toBe(
      reducers.initialState,
    )
  })

  it('keeps its items when it is started again, and begins anew for another parent', () => {
    const { actions, reduce, state, logger } = start({}, ['a'])
    const paged = reduce(state, actions.loadPageSuccess(page, at))
    // No page request is running, so starting again changes no value; toEqual fits because a new
    // object is still made.
    expect(reduce(paged, actions.initList({ parentId: 'p1' }))).toEqual(paged)
    expect(logger.error).not.toHaveBeenCalled()
    expect(reduce(paged, actions.initList({ parentId: 'p2' }))).toMatchObject({
      init: true,
      parentId: 'p2',
      mode: ViewMode.LOADING,
      list: {},
      currentPage: 0,
    })
    expect(logger.error).toHaveBeenCalledTimes(1)
  })

  it('counts the pages of the filtered and of the whole list apart', () => {
    const { actions, reduce, state } = start({ useAutoFilter: true }, ['a'])
    const whole = reduce(state, actions.loadPageSuccess(page, at))
    expect(whole).toMatchObject({ ...page, currentPage: 1, mode: ViewMode.SUCCESS })
    // Turning the filter on resets currentFilteredPage to 0 and copies hasMore, as the filtered
    // pages have yet to be asked for.
    const filtered = reduce(whole, actions.applyFilter({ filter: 'a' }, at))
    expect(filtered).toMatchObject({ isFiltered: true, filteredHasMore: true })
    // While filtered, the answer's counts go to the filtered fields alone: 45 items and page 1 of
    // the whole list stay.
    expect(
      reduce(filtered, actions.loadPageSuccess({ hasMore: false, currentPage: 0, total: 3 }, at)),
    ).toMatchObject({
      hasMore: true,
      currentPage: 1,
      total: 45,
      filteredHasMore: false,
      currentFilteredPage: 1,
      filteredTotal: 3,
    })
  })

  it('shows the matching items, and keeps all records that a filter does not change', () => {
    const isVisible = vi.fn(({ name }, { filter }) =>
      applyAutoFilter(['name'], 1)({ name }, filter),
    )
    const { actions, reduce, state } = start({ useAutoFilter: true, isVisible }, ['ab', 'b'])
    // With hasMore false the whole list is on the device, so filteredTotal is counted from the
    // held items instead of awaited from the server.
    const whole = reduce(state, actions.loadPageSuccess({ ...page, hasMore: false }, at))
    const filtered = reduce(whole, actions.applyFilter({ filter: 'A' }, at))
    expect(filtered).toMatchObject({ filteredTotal: 1, list: { b: { isVisible: false } } })
    expect(filtered.list.ab).toBe(state.list.ab)
    // Filter 'ab' hides b just as 'A' did; no item changes, and so neither does the map.
    expect(reduce(filtered, actions.applyFilter({ filter: 'ab' }, at)).list).toBe(filtered.list)
    const merged = reduce(filtered, actions.loadSuccess({ list: { c: row('c') } }, at))
    expect(merged.list.c?.isVisible).toBe(false)
  })

  it('asks for a page of each new filter, and for none when that is cleared', () => {
    const { actions, reduce, state } = start({ useAutoFilter: true }, ['a'])
    const loading = reduce(state, actions.loadPage({}, at))
    expect(loading).toMatchObject({ isLoadingPage: true, mode: ViewMode.LOADING_MORE })
    // The filter was already empty, so this is no new filter and the running request goes on.
    expect(reduce(loading, actions.applyFilter({ filter: '' }, at)).isLoadingPage).toBe(true)
    const idle = { isLoadingPage: false, mode: ViewMode.SUCCESS, err: null }
    expect(reduce(loading, actions.initList({ parentId: 'p1' }))).toMatchObject(idle)
    const failed = reduce(loading, actions.loadPageError({ err: {}, mode: ViewMode.ENONET }, at))
    const filtered = reduce(failed, actions.applyFilter({ filter: 'a' }, at))
    // The new filter clears the ENONET failure, and isLoadingPage is true because hasMore still
    // is.
    expect(filtered).toMatchObject({ ...idle, isLoadingPage: true })
    expect(reduce(filtered, actions.applyFilter({ filter: '' }, at))).toMatchObject(idle)
  })

  it('starts with the filter that it is given, and judges items as they come', () => {
    const { actions, reducers } = declareList({ useAutoFilter: true, isVisible: () => false })
    const started = reducers.reducer(undefined, actions.initList({ parentId: 'p1', filter: 'x' }))
    expect(started).toMatchObject({ filter: 'x', isFiltered: true, mode: ViewMode.LOADING })
    const loaded = reducers.reducer(started, actions.loadSuccess({ list: { a: row('a') } }, at))
    expect(loaded.list.a?.isVisible).toBe(false)
  })

  it('takes a sync for the filter and page that it was asked for', () => {
    const { actions, reduce, state } = start({ useAutoFilter: true }, ['a', 'b'])
    const paged = reduce(state, actions.loadPageSuccess(page, at))
    const sync = { isFiltered: false, currentPage: 1, hasMore: false, total: 7 }
    // null stands for an item that is gone; for c, which the list never held, it has no effect.
    const list = { a: null, b: row('b', 'new'), c: null }
    const synced = reduce(paged, actions.syncListSuccess({ ...sync, list }, at))
    expect(synced).toMatchObject({ hasMore: false, total: 7, list: { b: { name: 'new' } } })
    expect(Object.keys(synced.list)).toEqual(['b'])
    // The slice is at page 1 and this answer was asked for at page 0: its items are taken, its
    // counts are not.
    const late = reduce(paged, actions.syncListSuccess({ ...sync, currentPage: 0, list }, at))
    expect(late).toMatchObject({ hasMore: true, total: 45, list: synced.list })
    // An answer for the filtered view does not fit the whole list, so it is dropped together with
    // its items.
    const other = actions.syncListSuccess({ ...sync, isFiltered: true, list }, at)
    expect(reduce(paged, other)).toBe(paged)
  })

  it('is no longer shown as failed once a sync succeeds', () => {
    const { actions, reduce, state } = start({}, ['a'])
    const failed = reduce(state, actions.loadPageError({ err: {}, mode: ViewMode.ENONET }, at))
    const sync = { isFiltered: false, currentPage: 0, hasMore: false, total: 1, list: {} }
    expect(reduce(failed, actions.syncListSuccess(sync, at))).toMatchObject({
      mode: ViewMode.SUCCESS,
      err: null,
    })
  })

  it('keeps an item that is being deleted, until it is gone or the deletion fails', () => {
    const { actions, reduce, state } = start({ useDelete: true }, ['a'])
    const deleting = reduce(state, actions.deleteItem({ id: 'a' }, at))
    // New data replaces the name, while the isDeleting mark lives on the device and has to outlast
    // it.
    const changed = reduce(deleting, actions.loadSuccess({ list: { a: row('a', 'new') } }, at))
    expect(changed.list.a).toMatchObject({ name: 'new', isDeleting: true })
    expect(reduce(changed, actions.loadSuccess({ list: { a: null } }, at)).list).toEqual({})
    expect(reduce(changed, actions.deleteItemSuccess({ id: 'a' }, at)).list).toEqual({})
    const err = { status: 401 }
    const failed = actions.deleteItemError({ id: 'a', err, mode: ViewMode.EOTHER }, at)
    expect(reduce(changed, failed).list.a).toMatchObject({
      isDeleting: false,
      deleteItemError: err,
    })
  })

  it('shows an item again that was filtered out on its way and could not be deleted', () => {
    // Hides whatever is being deleted, so visibility depends on a mark and not on the filter text.
    const isVisible = ({ isDeleting }: { isDeleting?: boolean }) => !isDeleting
    const { actions, reduce, state } = start({ useDelete: true, useAutoFilter: true, isVisible }, [
      'a',
    ])
    const deleting = reduce(state, actions.deleteItem({ id: 'a' }, at))
    // deleteItem sets the mark without judging visibility; applyFilter is the step that hides the
    // item.
    const filtered = reduce(deleting, actions.applyFilter({ filter: 'a' }, at))
    expect(filtered.list.a?.isVisible).toBe(false)
    const failed = actions.deleteItemError({ id: 'a', err: {}, mode: ViewMode.EOTHER }, at)
    // The failure clears isDeleting, and as the list is filtered, visibility is judged again:
    // false becomes true.
    expect(reduce(filtered, failed).list.a?.isVisible).toBe(true)
  })
})

describe('local changes of a list', () => {
  const settings = {
    useSyncUpdates: true,
    canSyncCreate: true,
    syncModelPath: () => 'people/_sync',
    syncModelActionsTypes: [],
  }
  const { PENDING, IN_PROGRESS, IN_PROGRESS_W_PENDING, SUCCESS, UNRECOVERABLE, NONE } = SyncStatus

  /** A list with one item made on the device, held under its request id. */
  const startWithDraft = (status: SyncStatus) => {
    // No ids are given, so the draft is the one item; its status stands both on the item and in
    // updates.
    const list = start(settings)
    const draft = { name: 'mine', requestId: 'r1', syncStatus: status }
    const state = { ...list.state, list: { r1: draft as never }, updates: { r1: { status } } }
    // Reports an outcome for r1. A model, where given, is the server's record, and its id goes
    // along as the new one.
    const report = (syncStatus: SyncStatus, model?: ReturnType<typeof row>) =>
      list.reduce(
        state,
        list.actions.updateSyncStatus(
          { id: model?.id, requestId: 'r1', syncStatus, syncTime: 1, model },
          at,
        ),
      )
    return { ...list, state, report }
  }

  it('an accepted item takes the place that the server gave it', () => {
    const { list, updates } = startWithDraft(IN_PROGRESS).report(SUCCESS, row('s1', 'theirs'))
    expect(list).toEqual({ s1: { ...row('s1', 'theirs'), syncStatus: SUCCESS } })
    expect(updates).toEqual({})
  })

  it('an accepted item that changed meanwhile is still to be sent as it is now', () => {
    const draft = startWithDraft(IN_PROGRESS_W_PENDING)
    const { list, updates } = draft.report(SUCCESS, row('s1', 'theirs'))
    // The id is the server's, but the name is the local one, and it waits under s1 to be sent
    // again.
    const changed = { ...row('s1', 'mine'), requestId: 'r1', syncStatus: PENDING }
    expect(list).toEqual({ s1: changed })
    expect(updates).toEqual({ s1: { status: PENDING } })
  })

  it('an accepted item shows once, though a sync has brought it before its own answer', () => {
    const { actions, reduce, state } = startWithDraft(IN_PROGRESS)
    // Now the list holds the same item twice, as r1 and as s1, until the answer joins them.
    const synced = reduce(state, actions.loadSuccess({ list: { s1: row('s1') } }, at))
    const accepted = { id: 's1', requestId: 'r1', syncStatus: SUCCESS, syncTime: 1 }
    const settled = reduce(synced, actions.updateSyncStatus({ ...accepted, model: row('s1') }, at))
    expect(settled.list).toEqual({ s1: { ...row('s1'), syncStatus: SUCCESS } })
    expect(settled.updates).toEqual({})
  })

  it.each([
    ['waits after a failure that may pass', PENDING, { r1: { status: PENDING } }],
    ['is marked while it is sent', IN_PROGRESS, { r1: { status: IN_PROGRESS } }],
    ['has nothing left to send', NONE, {}],
  ])('an item %s', (_name, syncStatus, updates) => {
    const state = startWithDraft(IN_PROGRESS).report(syncStatus)
    expect(state).toMatchObject({ list: { r1: { syncStatus } } })
    expect(state.updates).toEqual(updates)
  })

  it('a refused item leaves the list; one that the list lacks changes nothing', () => {
    // Silenced and recorded; the check for no warning must run before the PENDING report, which
    // does warn.
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
    const { actions, reduce, report, state } = startWithDraft(IN_PROGRESS)
    expect(report(UNRECOVERABLE)).toMatchObject({ list: {}, updates: {} })
    expect(report(SUCCESS)).toMatchObject({ list: {}, updates: {} })
    const stray = (syncStatus: SyncStatus) =>
      reduce(state, actions.updateSyncStatus({ requestId: 'r2', syncStatus, syncTime: 1 }, at))
    expect(stray(UNRECOVERABLE)).toBe(state)
    expect(warn).not.toHaveBeenCalled()
    expect(stray(PENDING)).toBe(state)
    expect(warn).toHaveBeenCalledWith('updateTimerSyncStatusReducer missing item')
  })

  it('survive what the server sends of an item, unless it is gone', () => {
    const { actions, reduce, state } = startWithDraft(PENDING)
    const sent = { r1: { name: 'theirs', ETag: 'v2' } as never }
    const merged = reduce(state, actions.loadSuccess({ list: sent }, at))
    // The local name wins while the change is pending, yet the server's ETag is taken over.
    expect(merged.list.r1).toMatchObject({ name: 'mine', ETag: 'v2', syncStatus: PENDING })
    expect(reduce(state, actions.loadSuccess({ list: { r1: null } }, at)).list).toEqual({})
    const settled = reduce(merged, actions.loadSuccess({ list: { a: row('a') } }, at))
    const replaced = reduce(settled, actions.loadSuccess({ list: { a: { id: 'a' } as never } }, at))
    // Without local changes the server's record replaces the held one whole, so the name is gone.
    expect(replaced.list.a).toEqual({ id: 'a' })
  })

  it('are found by id, request id, or the id that took its place', () => {
    const { getListId } = declareList(settings).reducers
    const list = { a: row('a'), s1: { ...row('s1'), requestId: 'r1' }, r2: row('r2') }
    expect(getListId('a', 'r1', list)).toBe('a')
    expect(getListId('x', 'r2', list)).toBe('r2')
    // r1 is no key here, so the item that carries it as requestId is found, which is s1.
    expect(getListId(null, 'r1', list)).toBe('s1')
    expect(getListId('x', 'y', list)).toBeUndefined()
    // Without the sync settings the id comes back as it is, even though the list has no x.
    expect(declareList().reducers.getListId('x', 'r1', list)).toBe('x')
  })
})
