/*
 * Tests saving and loading of the state against an in-memory IndexedDB, from the store's
 * middleware down to the stored text. Several pages opened in one test act as tabs that share the
 * device, and a new page acts as a restart. Some tests dispatch actions and wait for the
 * middleware to write; others call `save` on the engine to control what is written and when.
 * Storage is emptied before each test, but spies, fake timers and a stop of writes outlast a test
 * unless it undoes them.
 */
import 'fake-indexeddb/auto'
import {
  applyMiddleware,
  combineReducers,
  legacy_createStore as createStore,
  type Reducer,
} from 'redux'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import {
  asyncStorage,
  resumeDeviceWrites,
  unstoredReason$,
  wipeDevice,
} from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { ReduxAction } from '~/state/action'
import {
  buildStateEngine,
  buildStatePersistence,
  createEngine,
  hasStoredState,
  loadStoredState,
  takeUpStoredWork,
} from '.'

/**
 * Where the state of the member `ann` is kept, the default owner in `openPage`.
 */
const KEY = 'members/ann/state'
/** By then the state is written. */
const QUIET = 320

type Timers = { activeTimers: string[]; tick: number }

/**
 * `activeTimers` is persisted and `tick` is not, so a `tick` is an action that changes nothing
 * worth storing. A loaded record without `timers` leaves the state as it is.
 */
const timers = (state: Timers = { activeTimers: [], tick: 0 }, { type, payload }: ReduxAction) => {
  if (type === loadStoredState.TYPE) return { ...state, ...(payload as { timers?: Timers }).timers }
  if (type === 'start')
    return { ...state, activeTimers: [...state.activeTimers, payload as string] }
  return type === 'tick' ? { ...state, tick: state.tick + 1 } : state
}

/** A page with its own store; `load` settles like the load at start-up. */
const openPage = (owner: string | null = 'ann') => {
  // The paths name what is persisted. The store has no `settings`, so tests that need that part
  // hand it to `engine.save` themselves.
  const engine = buildStateEngine(
    [
      ['timers', 'activeTimers'],
      ['settings', 'trackLocation'],
    ],
    async () => owner,
  )
  const { loadState, storageMiddleware } = buildStatePersistence(engine)
  const types: string[] = []
  const reducer = combineReducers({ timers, stateVersion: () => 1 }) as unknown as Reducer<{
    timers: Timers
  }>
  // Notes the type of what reaches the reducer, so that tests can look for the load and save
  // actions.
  const logged: typeof reducer = (state, action) => {
    types.push(action.type)
    return reducer(state, action)
  }
  const store = createStore(logged, applyMiddleware(storageMiddleware))
  const load = () => loadState({ dispatch: (action) => store.dispatch({ ...action }) })
  return { store, types, load, engine }
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))
/**
 * Reads with a plain engine, past any page: the record together with changes that have not been
 * joined to it yet.
 */
const readStored = () => createEngine(KEY).load()
const untilStored = (activeTimers: string[]) =>
  vi.waitFor(async () =>
    expect(await readStored()).toEqual({ timers: { activeTimers }, stateVersion: 1 }),
  )

beforeEach(() => asyncStorage.clear())

describe('the persisted state', () => {
  it('brings the named parts back after a restart, and nothing else', async () => {
    const page = openPage()
    await page.load()
    page.store.dispatch({ type: 'tick' })
    page.store.dispatch({ type: 'start', payload: 't1' })
    page.store.dispatch({ type: 'start', payload: 't2' })
    await untilStored(['t1', 't2'])
    await vi.waitFor(() => expect(page.types).toContain('REDUX_STORAGE_SAVE'))
    // Two starts in quick succession share one write.
    expect(page.types.filter((type) => type === 'REDUX_STORAGE_SAVE')).toHaveLength(1)

    const next = openPage()
    await next.load()
    // `tick` was 1 on the first page and begins at 0 again, as it was not stored.
    expect(next.store.getState().timers).toEqual({ activeTimers: ['t1', 't2'], tick: 0 })
  })

  it('never writes the initial state over a stored one that is not loaded yet', async () => {
    await asyncStorage.setItem(KEY, '{"timers":{"activeTimers":["t1"]}}')
    const page = openPage()
    // An action before the load, with time enough for a write: were the initial state saved now,
    // `t1` would be gone.
    page.store.dispatch({ type: 'tick' })
    await wait(QUIET)
    await page.load()
    expect(page.store.getState().timers.activeTimers).toEqual(['t1'])
  })

  // The text `null` is valid JSON without a record in it, and has to load like an empty device.
  it.each([null, 'null'])('loads an empty record when %j is stored', async (text) => {
    if (text) await asyncStorage.setItem(KEY, text)
    const page = openPage()
    expect(await page.load()).toEqual({})
    expect(page.types).toContain('REDUX_STORAGE_LOAD')
  })

  it('takes up what a tab of an earlier version has left, and loses nothing for it', async () => {
    const store = (key: string, activeTimers: string[], trackLocation: object) =>
      createEngine(key).save({ timers: { activeTimers }, settings: { trackLocation } })
    await store('persisted-state', ['t1'], { a: 1 })
    await openPage().load()
    // The load moves the old record to the member's key, and the old key goes.
    await vi.waitFor(async () => expect(await asyncStorage.keys()).toEqual([KEY]))
    // The old tab writes once more. Its empty list must not remove `t1`, and its `a: 0` must not
    // replace the `a: 1` taken up before, but `b`, which is new, comes in.
    await store('persisted-state', [], { a: 0, b: 1 })
    const page = openPage()
    await page.load()
    expect(page.store.getState().timers.activeTimers).toEqual(['t1'])
    expect(await readStored()).toMatchObject({ settings: { trackLocation: { a: 1, b: 1 } } })
  })

  it('tells as long as the device lacks some of it', async () => {
    const page = openPage()
    await page.load()
    const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('No room', 'QuotaExceededError')
    })
    page.store.dispatch({ type: 'start', payload: 't1' })
    await vi.waitFor(() => expect(currentOf(unstoredReason$)).toBe('failure.device.full.message'))
    put.mockRestore()
    // The `tick` itself has nothing to store; what has to arrive is the `t1` that failed before.
    page.store.dispatch({ type: 'tick' })
    await untilStored(['t1'])
    expect(currentOf(unstoredReason$)).toBeUndefined()
  })

  // The outer brackets of a row hold the arguments, so `failing` is `[1, 2]`, then `[1]`, then
  // `[2]`.
  it.each([[[1, 2]], [[1]], [[2]]])(
    'reaches the device whole after writes %j of those under way together have failed',
    async (failing) => {
      const { engine, load } = openPage()
      await load()
      // Taken before the spy replaces it, for the writes that shall succeed.
      const { put } = IDBObjectStore.prototype
      const failingPut = vi.spyOn(IDBObjectStore.prototype, 'put')
      failingPut.mockImplementation(function (this: IDBObjectStore, text: string, key) {
        // A change has an `after`, a joined record has none. Hence just the writes of changes can
        // fail here.
        const { after } = JSON.parse(text)
        if (failing.includes(after?.settings.trackLocation.write))
          throw new DOMException('No room', 'QuotaExceededError')
        return put.call(this, text, key)
      })
      const save = (trackLocation: object) => {
        const saved = engine.save({ settings: { trackLocation }, stateVersion: 1 })
        // Starts the write at once. Otherwise the two saves would not be under way together.
        window.dispatchEvent(new Event('pagehide'))
        return saved
      }
      await Promise.allSettled([save({ write: 1, a: 1 }), save({ write: 2, a: 1, b: 1 })])
      expect(currentOf(unstoredReason$)).toBe('failure.device.full.message')
      // Leaves out `a`, which the earlier writes contain: it must be gone from the device
      // whichever of them got through.
      const trackLocation = { write: 3, b: 1, c: 1 }
      await save(trackLocation)
      failingPut.mockRestore()
      expect(await readStored()).toEqual({ settings: { trackLocation }, stateVersion: 1 })
      expect(currentOf(unstoredReason$)).toBeUndefined()
    },
  )

  it('is written again by itself after pauses that grow', async () => {
    const { engine, load } = openPage()
    await load()
    const setItem = vi.spyOn(asyncStorage, 'setItem')
    for (const _try of [1, 2]) setItem.mockRejectedValueOnce(new Error('The connection is lost'))
    // Fakes no more than the timers of the pauses, so that the rest of the storage work goes on in
    // real time.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    // The first try is bound to fail, and its rejection would otherwise go unhandled.
    engine.save({ timers: { activeTimers: ['t1'] }, stateVersion: 1 }).catch(() => {})
    // Time to let pass, and the tries made by then in all. The first pause is 5000 ms; the second
    // is 10000, so 9999 still gives 2 tries and one more millisecond gives the third.
    for (const [pause, tries] of [
      [0, 1],
      [5000, 2],
      [9999, 2],
      [1, 3],
    ] as const) {
      await vi.advanceTimersByTimeAsync(pause)
      expect(setItem).toHaveBeenCalledTimes(tries)
    }
    vi.useRealTimers()
    vi.restoreAllMocks()
    await untilStored(['t1'])
  })

  it('is not lost when the device fails to give it at once', async () => {
    await asyncStorage.setItem(KEY, '{"timers":{"activeTimers":["t1"]}}')
    // Fails a single time, so the load succeeds if it asks again.
    vi.spyOn(asyncStorage, 'getGroup').mockRejectedValueOnce(new Error('The connection is lost'))
    const page = openPage()
    await page.load()
    expect(page.store.getState().timers.activeTimers).toEqual(['t1'])
  })

  it('reports a damaged text by its message, and saves again from then on', async () => {
    await asyncStorage.setItem(KEY, '{"cut off')
    const page = openPage()
    // The rejection is the message text itself, not an `Error`.
    await expect(page.load()).rejects.toMatch(/JSON/)
    expect(page.types).not.toContain('REDUX_STORAGE_LOAD')
    // A failed load must not block saving for good, unlike one that is still to come.
    page.store.dispatch({ type: 'start', payload: 't1' })
    await untilStored(['t1'])
  })

  it('has what all tabs have changed, for their own member alone', async () => {
    const count = (page: ReturnType<typeof openPage>, trackLocation: object) => {
      const { engine } = page
      return engine.save({ settings: { trackLocation }, stateVersion: 1 })
    }
    // Both tabs load before either writes, so neither knows of the other's entry when it saves.
    const [here, there] = [openPage(), openPage()]
    await Promise.all([here.load(), there.load()])
    await Promise.all([count(here, { a: 1 }), count(there, { b: 1 })])
    // This tab has never seen `b`. Its save must change `a` to 2 and leave `b` alone.
    await count(here, { a: 2 })
    expect(await openPage().engine.load()).toMatchObject({
      settings: { trackLocation: { a: 2, b: 1 } },
    })
    expect(await openPage('bo').engine.load()).toEqual({})

    // A wipe for one member leaves the other's record in place.
    await wipeDevice({ leaving: 'bo' })
    expect(await hasStoredState('ann')).toBe(true)
    await wipeDevice({ leaving: 'ann' })
    expect(await hasStoredState('ann')).toBe(false)
    // A wipe stops writes to the device, which would carry over into the tests that follow.
    resumeDeviceWrites()
  })

  it('keeps nothing of what was undone while it was being written', async () => {
    const { engine, load } = openPage()
    await load()
    // The second save takes `a` back while the first is still being written. A comparison with
    // what is stored at that moment would find nothing to remove.
    const saves = [{ a: 1 }, {}].map((trackLocation) => {
      const saved = engine.save({ settings: { trackLocation }, stateVersion: 1 })
      window.dispatchEvent(new Event('pagehide'))
      return saved
    })
    await Promise.all(saves)
    expect(await readStored()).toEqual({ settings: { trackLocation: {} }, stateVersion: 1 })
  })

  it('takes up what a tab has begun that was closed since, and keeps its own', async () => {
    const [here, closed] = [openPage(), openPage()]
    await Promise.all([here.load(), closed.load()])
    closed.store.dispatch({ type: 'start', payload: 't1' })
    await untilStored(['t1'])
    // Makes this tab's state differ from the stored one: taking up `t1` must not reset the `tick`.
    here.store.dispatch({ type: 'tick' })
    here.store.dispatch({ ...takeUpStoredWork() })
    await vi.waitFor(() =>
      expect(here.store.getState().timers).toEqual({ activeTimers: ['t1'], tick: 1 }),
    )
    await wait(QUIET)
  })

  it('is written at once when the page is put away', async () => {
    const page = openPage()
    await page.load()
    const writing = vi.spyOn(asyncStorage, 'setItem')
    page.store.dispatch({ type: 'start', payload: 't1' })
    window.dispatchEvent(new Event('pagehide'))
    // Far shorter than `QUIET`, so a write seen now was not waiting for its usual pause.
    await wait(0)
    expect(writing).toHaveBeenCalledOnce()
    await untilStored(['t1'])

    // On a hidden page no event is needed: the next change is written straight away.
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
    page.store.dispatch({ type: 'start', payload: 't2' })
    await wait(0)
    expect(writing).toHaveBeenCalledTimes(2)
    vi.restoreAllMocks()
  })

  it('is not written back after a wipe, until the page may write again', async () => {
    const page = openPage()
    await page.load()
    page.store.dispatch({ type: 'start', payload: 't1' })
    await wipeDevice()
    // The page goes on after the wipe, and neither the pending write of `t1` nor this change may
    // reach the device.
    page.store.dispatch({ type: 'start', payload: 't2' })
    window.dispatchEvent(new Event('pagehide'))
    await wait(QUIET)
    expect(await asyncStorage.keys()).toEqual([])

    resumeDeviceWrites()
    page.store.dispatch({ type: 'tick' })
    // The state in memory has outlived the wipe, so the next write brings both timers back.
    await untilStored(['t1', 't2'])
  })
})

it('passes replacer and reviver on, and fails with a text', async () => {
  const double = (_: string, value: unknown) => (typeof value === 'number' ? value * 2 : value)
  const engine = createEngine('numbers', null, double, double)
  await engine.save({ n: 1 })
  // The number doubles twice: 1 is stored as 2, and read as 4.
  expect(await engine.load()).toEqual({ n: 4 })
  const loop: Record<string, unknown> = {}
  loop.self = loop
  // `JSON.stringify` throws for a record that contains itself, and `save` passes that on as a
  // rejection with the text.
  await expect(engine.save(loop)).rejects.toMatch(/circular/)
  vi.spyOn(asyncStorage, 'getGroup').mockRejectedValueOnce(new Error('The disk is gone'))
  await expect(engine.load()).rejects.toBe('The disk is gone')
})
