import type { Epic } from '~/state/epics/epic'
import { onAnimatedStateGo } from './on-animated-state-go'

export const navigationEpics: readonly Epic[] = [onAnimatedStateGo]
