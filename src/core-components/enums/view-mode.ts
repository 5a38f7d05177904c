/*
 * Translates the numeric loading states into view modes and picks the mode for a failed load. The
 * guard at the end checks against the bare modes, so the two functions added to `ViewMode` don't
 * pass as modes.
 */
import {
  LOADED,
  NO_DATA,
  NO_NETWORK,
  PLACEHOLDER,
} from '~/core-components/page/view-states/loading-states'
import { ViewMode as MODES } from '~/state/enums'

export type ViewMode = (typeof MODES)[keyof typeof MODES]

const BY_LOADING_STATE = new Map<unknown, ViewMode>([
  [LOADED, MODES.SUCCESS],
  [NO_DATA, MODES.NO_DATA],
  [NO_NETWORK, MODES.ENONET],
  [PLACEHOLDER, MODES.NO_DATA],
])

/** What a list or a view shows. */
export const ViewMode = {
  ...MODES,

  // Whatever the map lacks, such as undefined or a number given as text, shows as loading.
  fromLoadingState: (value: unknown): ViewMode => BY_LOADING_STATE.get(value) ?? MODES.LOADING,

  /** What to show after a failed load. */
  getErrorMode: (): ViewMode => (navigator.onLine === false ? MODES.ENONET : MODES.EOTHER),
}

export const ViewModePropType = (value: unknown): value is ViewMode =>
  Object.values<unknown>(MODES).includes(value)
