/*
 * Builds a store with the model reducers and epics, where requested records stay pending until the
 * test answers. A test dispatches, then calls `arrive`, `miss` or `fail` with ids, and reads the
 * outcome with `ids`. Fake timers must be on, because answering advances them.
 */
import { combineReducers, type Reducer } from 'redux'
import { of } from 'rxjs'
import { vi } from 'vitest'
import { routerReducer } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { choices } from './choices'
import { choiceEpics } from './choose'
import { userPrefs } from './last-accessed'
import { liveItemEpics } from './live-items'
import { model } from './reducers'
import { onAssignUser } from './user-profile'

interface Load {
  resolve(record: object | null): void
  reject(reason: unknown): void
}

interface Surroundings {
  epics?: readonly Epic[]
  services?: object
}

/**
 * The app model in a store of its own, with further epics where a test is about them. Its records
 * arrive when the test says so.
 */
export function startTestModel({ epics = [], services = {} }: Surroundings = {}) {
  // Kept by id: asking twice for the same one leaves only the later request to be answered.
  const loads = new Map<string, Load>()
  const $get = vi.fn(
    (id: string) =>
      new Promise<object | null>((resolve, reject) => loads.set(id, { resolve, reject })),
  )
  // One class serves all kinds of record, so ids must differ between kinds. The profile in `o1` is
  // asked for as `me@o1`.
  const Class = { $get, getOrganizationProfile: (_user: string, org: string) => $get(`me@${org}`) }
  const store = buildTestStore(
    combineReducers({ choices, model, router: routerReducer, userPrefs }) as unknown as Reducer<
      RootState,
      ReduxAction
    >,
    [...choiceEpics, ...epics, onAssignUser, ...liveItemEpics],
    {
      OrganizationDomain: Class,
      PersonDomain: Class,
      ProjectDomain: Class,
      AssetDomain: Class,
      AssetProjectDomain: Class,
      FirebaseConnectionService: { online: true, online$: of(true) },
      ...services,
    },
  )
  const settle = async (ids: string[], answer: (load: Load, id: string) => void) => {
    for (const id of ids) {
      // An id that was not requested fails the test instead of passing unnoticed.
      const load = loads.get(id)
      if (!load) throw new Error(`Nobody asked for "${id}"`)
      answer(load, id)
    }
    // No time passes, but promises and timers that are due run, so the store can take the answer
    // in.
    await vi.advanceTimersByTimeAsync(0)
  }
  return {
    ...store,
    $get,
    arrive: (...ids: string[]) => settle(ids, (load, id) => load.resolve({ $id: id })),
    miss: (...ids: string[]) => settle(ids, (load) => load.resolve(null)),
    fail: (...ids: string[]) => settle(ids, (load, id) => load.reject(new Error(`no ${id}`))),
    /** The ids of the current records. */
    ids: () =>
      Object.fromEntries(
        Object.entries(store.getState().model).flatMap(([name, record]) =>
          record && '$id' in record ? [[name, record.$id]] : [],
        ),
      ),
  }
}

/**
 * `never` fits whatever record type is expected.
 */
export const at = (id: string) => ({ $id: id }) as never
