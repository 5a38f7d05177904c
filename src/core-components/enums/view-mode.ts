import { ViewMode as MODES } from '~/state/enums'

export type ViewMode = (typeof MODES)[keyof typeof MODES]

/** By the numbers that the screens of the legacy layer keep as their `loadingMode`. */
const BY_LOADING_STATE = new Map<unknown, ViewMode>([
  [1, MODES.SUCCESS],
  [2, MODES.NO_DATA],
  [3, MODES.ENONET],
  [4, MODES.NO_DATA],
])

/** What a list or a view shows. */
export const ViewMode = {
  ...MODES,

  fromLoadingState: (value: unknown): ViewMode => BY_LOADING_STATE.get(value) ?? MODES.LOADING,

  /** What to show after a failed load. */
  getErrorMode: (): ViewMode => (navigator.onLine === false ? MODES.ENONET : MODES.EOTHER),
}

export const ViewModePropType = (value: unknown): value is ViewMode =>
  Object.values<unknown>(MODES).includes(value)
