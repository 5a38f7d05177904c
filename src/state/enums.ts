import { SortMethod } from './sort-method'

export { SortMethod, type SortMethodName } from './sort-method'
export { isErrorViewMode, ViewMode, viewModeFromErrorStatus } from './view-mode'

export const HttpMethod = {
  GET: 'GET',
  POST: 'POST',
  PUT: 'PUT',
  PATCH: 'PATCH',
  DELETE: 'DELETE',
} as const
export type HttpMethod = (typeof HttpMethod)[keyof typeof HttpMethod]

/** How far one command has come. */
export const RequestStatus = {
  PENDING: 'PENDING',
  IS_FETCHING: 'IS_FETCHING',
  SUCCESS: 'SUCCESS',
  NO_RESULTS: 'NO_RESULTS',
  ERROR: 'ERROR',
} as const
export type RequestStatus = (typeof RequestStatus)[keyof typeof RequestStatus]

/** Where the local changes of a list item stand. Stored on the device: the texts must stay. */
export const SyncStatus = {
  NONE: 'NONE',
  PENDING: 'PENDING',
  IN_PROGRESS: 'IN_PROGRESS',
  /** Changed again while an attempt was under way. */
  IN_PROGRESS_W_PENDING: 'IN_PROGRESS_W_PENDING',
  SUCCESS: 'SUCCESS',
  /** Refused by the server for good. */
  UNRECOVERABLE: 'UNRECOVERABLE',
} as const
export type SyncStatus = (typeof SyncStatus)[keyof typeof SyncStatus]

export const syncInProgress = (status?: SyncStatus) =>
  status === SyncStatus.IN_PROGRESS || status === SyncStatus.IN_PROGRESS_W_PENDING

/** The status that an item, and its entry in the list's `updates`, take after a local change. */
export const getSyncStatus = (entry?: { status: SyncStatus } | null): SyncStatus =>
  syncInProgress(entry?.status) ? SyncStatus.IN_PROGRESS_W_PENDING : SyncStatus.PENDING

export const serverValForSortMethod = SortMethod.serverVal
