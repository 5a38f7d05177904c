import type { ReactNode } from 'react'
import { combineReducers } from 'redux'
import { beforeEach, vi } from 'vitest'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import { injector } from '~/domain/redux-utils'
import { StoreProvider } from '~/state/components/fuse'
import type { Epic } from '~/state/epics/epic'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { KEPT_STATUSES_NAME } from './names'
import { type KeptStatuses, keptStatuses } from './store/kept-statuses'

/** For tests: a store that has nothing but the statuses that this device keeps. */
export function openStatuses(epics: readonly Epic[] = [], services?: object) {
  const tasks = combineReducers({ [KEPT_STATUSES_NAME]: keptStatuses })
  const settings = () => ({ serverStatus: { isOnline: true } })
  const reducer = combineReducers({ tasks, settings }) as never
  const store = buildTestStore<RootState>(reducer, epics, services)
  return {
    ...store,
    getAll: () => Reflect.get(store.getState().tasks, KEPT_STATUSES_NAME) as KeptStatuses,
    around: (shown: ReactNode) => <StoreProvider store={store}>{shown}</StoreProvider>,
  }
}

/** For tests: the one record that the server has, and whose status it changes. */
export function serveRecord() {
  const server = {
    /** Null once the record has gone. */
    status: 'pending' as string | null,
    /** Who has given it, and why. */
    lastChange: { by: 'ann' } as { by: string; comment?: string },
    /** Calls may go through all the same. */
    hasDatabase: true,
    /** The database closes records for a moment while rights change. */
    isClosed: false,
    updateStatus: vi.fn(),
    /** What it was asked to change the status to, with the reasons. */
    getSent: () => server.updateStatus.mock.calls.map(([, ...given]) => given.join()),
  }
  beforeEach(() => {
    Object.assign(server, {
      status: 'pending',
      lastChange: { by: 'ann' },
      hasDatabase: true,
      isClosed: false,
    })
    provideSignedInUserId(() => 'ann')
    server.updateStatus.mockReset().mockImplementation(async (_record, status) => {
      server.status = status
    })
    const read = async (path: unknown) => {
      if (!server.hasDatabase) await new Promise(() => {})
      if (server.isClosed) throw { code: 'PERMISSION_DENIED' }
      if (Array.isArray(path) && path.includes('status-changes')) return { last: server.lastChange }
      return path === 'record' && server.status ? { status: server.status } : null
    }
    const Class = {
      COLLECTION: 'tasks',
      updateStatus: server.updateStatus,
      $$records: { path: () => 'record' },
      $$services: { database: { read }, connection: { online: true } },
    }
    const $domain = { getDomainClass: () => Class }
    injector({ get: (name: string) => (name === '$domain' ? $domain : Promise) } as never)
  })
  return server
}
