/*
 * Gives tests a declared list with working defaults, a store to run it in, and ready answers for a
 * mocked HTTP client. `runList` builds on `declareList` and adds the store, whose whole state is
 * the slice of the list.
 */
import { defer, NEVER, type Observable, of, throwError } from 'rxjs'
import { vi } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import { buildTestStore } from '~/state/epics/test-store'
import type { SyncNotifier } from '~/state/syncing/watch-server'
import type { ReduxObservableListOptions } from './list-options'
import type { ReduxObservableListState } from './list-state'
import { ReduxList } from './redux-list'

export interface Row {
  id: string
  name: string
  ETag?: string
}

/**
 * Rows made with the same id share an ETag, whatever their name: `row('a', 'x')` and `row('a')`
 * both have `a-v1`.
 */
export const row = (id: string, name = id): Row => ({ id, name, ETag: `${id}-v1` })

/** A notifier whose channel answers at once. */
export const notifyOf =
  (change$: Observable<unknown> = NEVER): SyncNotifier =>
  (_id, _store, _dependencies, onBegin) =>
    defer(() => {
      // Runs on each subscription, before the changes are handed on, not when the notifier is
      // called.
      onBegin()
      return change$
    })

type Settings = Partial<ReduxObservableListOptions<Row>>

/** For tests: a list of people of an organization, alone in its store. */
export const declareList = (settings: Settings = {}) => {
  const logger = { error: vi.fn(), info: vi.fn() } as unknown as Logger
  // The given settings are spread last, so an explicit undefined takes a default away; the tests
  // for missing options rely on this.
  return new ReduxList<Row>({
    baseApiUrl: 'B',
    getToken: () => 'token',
    prefix: '@@people',
    getState: (state) => state as unknown as ReduxObservableListState<Row>,
    logger,
    listPath: (parentId) => `organizations/${parentId}/people`,
    syncNotifier: notifyOf(),
    deleteItemPath: (id) => `people/${id}`,
    ...settings,
  })
}

export const runList = (settings?: Settings) => {
  const list = declareList(settings)
  // Renamed because the list has `actions` too, and the later spread would overwrite them.
  const { actions: dispatched, ...store } = buildTestStore(list.reducers.reducer, list.epics.epics)
  return { ...list, ...store, dispatched, getSlice: store.getState }
}

/** What the mocked HTTP client answers with. */
export const json = (response: unknown) =>
  of({ status: 200, responseType: 'json', response } as HttpResponse)
export const failure = (status: number) => throwError(() => ({ status }))

export const urlOf = (call: unknown[]) => (call[0] as HttpRequestConfig).url
