import type {
  AUTO_LIST_NAME,
  PINNED_LIST_NAME,
  PRIORITIES_LIST_NAME,
  PRIORITY_EXPORTS_NAME,
} from '~/priorities/names'
import type { PinRecord } from '~/priorities/pin-record'
import type { ExportState } from '~/state/exports/export-state'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import type { PinFilter } from './pin-filter'

export type PinListState = ReduxObservableListState<PinRecord, PinFilter>

export interface PrioritiesState {
  [AUTO_LIST_NAME]: PinListState
  [PINNED_LIST_NAME]: PinListState
  [PRIORITY_EXPORTS_NAME]: ExportState<object, PinFilter>
}

declare module '~/state/root-state' {
  interface RootState {
    [PRIORITIES_LIST_NAME]: PrioritiesState
  }
}

export const getState = ({ priorities }: RootState) => priorities
export const getAutoPrioritiesList = (rootState: RootState) => getState(rootState).autoPriorities
export const getPinnedPrioritiesList = (rootState: RootState) =>
  getState(rootState).pinnedPriorities
export const getPriorityExports = (rootState: RootState) => getState(rootState).priorityExports
