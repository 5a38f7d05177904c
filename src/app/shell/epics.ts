import { modelEpics } from '~/app/model'
import { navigationEpics } from '~/app/navigation'
import type { Epic } from '~/state/epics/epic'
import { onToggleMenu } from './menu/on-toggle-menu'

/** In their order: the model, the navigation lists, the routes, the menu. */
export const epics: readonly Epic[] = [...modelEpics, ...navigationEpics, onToggleMenu]
