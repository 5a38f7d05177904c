import type { Epic } from '~/state/epics/epic'
import { onAnimatedStateGo } from './on-animated-state-go'
import { onLocationChange } from './on-location-change'
import { onMissingScreens } from './on-missing-screens'
import { onNavBlockClicks } from './on-nav-block-clicks'

export const navigationEpics: readonly Epic[] = [onAnimatedStateGo, onLocationChange]
export const navigationUtilityEpics: readonly Epic[] = [onNavBlockClicks, onMissingScreens]
