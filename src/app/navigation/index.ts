/*
 * Gathers the navigation epics into two read-only lists that can be registered separately; an epic
 * in neither list is not offered to whoever imports them.
 */
import type { Epic } from '~/state/epics/epic'
import { onAnimatedStateGo } from './on-animated-state-go'
import { onLocationChange } from './on-location-change'
import { onLostPage } from './on-lost-page'
import { onMissingScreens } from './on-missing-screens'
import { onNavBlockClicks } from './on-nav-block-clicks'

export const navigationEpics: readonly Epic[] = [onAnimatedStateGo, onLocationChange, onLostPage]
export const navigationUtilityEpics: readonly Epic[] = [onNavBlockClicks, onMissingScreens]
