import { LOADED, NO_DATA, NO_NETWORK, PLACEHOLDER } from './loading-states'

const MODES = {
  LOADING: 'loading',
  LOADING_MORE: 'loading_more',
  SUCCESS: 'success',
  NO_DATA: 'NO_DATA',
  EOTHER: 'error',
  ENONET: 'no_network',
} as const
export type ViewMode = (typeof MODES)[keyof typeof MODES]

const BY_LOADING_STATE = new Map<unknown, ViewMode>([
  [LOADED, MODES.SUCCESS],
  [NO_DATA, MODES.NO_DATA],
  [NO_NETWORK, MODES.ENONET],
  [PLACEHOLDER, MODES.NO_DATA],
])

/** What a list, a record or a view shows. */
export const ViewMode = {
  ...MODES,

  fromLoadingState: (value: unknown): ViewMode => BY_LOADING_STATE.get(value) ?? MODES.LOADING,

  /** What to show after a failed load. */
  getErrorMode: (): ViewMode => (navigator.onLine === false ? MODES.ENONET : MODES.EOTHER),
}

export const ViewModePropType = (value: unknown): value is ViewMode =>
  Object.values<unknown>(MODES).includes(value)

/** Status 0 is that of a request without an answer. */
export const viewModeFromErrorStatus = (status?: number) =>
  status === 0 ? ViewMode.ENONET : ViewMode.EOTHER

export const isErrorViewMode = (mode: ViewMode) =>
  mode === ViewMode.ENONET || mode === ViewMode.EOTHER
