import type { ServiceName } from '~/platform/services'
import type { ActionSource } from './action'
import type { Epic } from './epics/epic'
import type { StatePath } from './persistence'
import type { RootState } from './root-state'
import type { SliceReducer } from './slices'
import type { UnsentSourceBuilder } from './unsent/unsent-work'

export interface DeleteErrorPayload {
  err?: unknown
  /** What the user called the thing that could not be deleted. */
  label?: string
}

export type DeleteError = ActionSource<DeleteErrorPayload>

/** The reducers of the root state's slices by their names. */
export type SliceReducers = {
  [Name in keyof RootState]: SliceReducer<Exclude<RootState[Name], undefined>>
}

/** All that one feature brings to the app. */
export interface Feature {
  /** Its module of the legacy layer: entity classes, pages, controllers, services. */
  module?: string
  /** In the order in which they react to one action. */
  epics?: readonly Epic[]
  reducers?: Partial<SliceReducers>
  /** The parts of its slices that outlive the page. */
  storedPaths?: readonly StatePath[]
  /** What members have entered and the server does not have yet: asked before anything is given up. */
  unsentWork?: readonly UnsentSourceBuilder[]
  /** Of all that can be deleted: the member is told when that fails. */
  deleteErrors?: readonly DeleteError[]
  /** Their `init()` is called once, when the app has started. */
  startUpServices?: readonly ServiceName[]
}

/** Keeps the names of the slices in the type, so that the store can tell when one is missing. */
export const defineFeature = <const Record extends Feature>(feature: Record) => feature
