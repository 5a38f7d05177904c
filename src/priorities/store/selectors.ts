/*
 * Describes the priorities part of the root state and gives the selectors for its slices. The same
 * list names serve as state keys and as arguments of the selectors, so the two have to change
 * together.
 */
import { AUTO_LIST_NAME, PINNED_LIST_NAME } from '~/priorities/names'
import type { PinRecord } from '~/priorities/pin-record'
import type { ExportState } from '~/state/exports/export-state'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import type { RootState } from '~/state/root-state'
import { partsOf } from '~/state/slice-parts'
import type { PinFilter } from './pin-filter'

export type PinListState = ReduxObservableListState<PinRecord, PinFilter>

export interface PrioritiesState {
  [AUTO_LIST_NAME]: PinListState
  [PINNED_LIST_NAME]: PinListState
  priorityExports: ExportState<object, PinFilter>
}

/**
 * Declaration merging adds the key from here, so the root state's own module need not know about
 * pins.
 */
declare module '~/state/root-state' {
  interface RootState {
    priorities: PrioritiesState
  }
}

export const getState = ({ priorities }: RootState) => priorities

/**
 * Builds selectors for single parts on top of `getState`.
 */
const part = partsOf(getState)

export const getAutoPrioritiesList = part<PinListState>(AUTO_LIST_NAME)
export const getPinnedPrioritiesList = part<PinListState>(PINNED_LIST_NAME)
export const getPriorityExports = part<ExportState<object, PinFilter>>('priorityExports')
