import type { Epic } from '~/state/epics/epic'
import { hydrationEpics } from './hydration'
import { liveItemEpics } from './live-item-life'
import {
  assetProjectReduxItem,
  assetReduxItem,
  organizationReduxItem,
  orgProfileReduxItem,
  projectReduxItem,
} from './live-items'
import { selectionEpics } from './selection'
import { onAssignUser } from './user-profile'

const liveItems = [
  assetProjectReduxItem,
  assetReduxItem,
  organizationReduxItem,
  orgProfileReduxItem,
  projectReduxItem,
]

/**
 * In the order in which they react to one action: effects of assignments, selection, hydration,
 * last-accessed lists, the user's profile, removal from those lists, the way to a linked record, the
 * model of a page entered by its address, live items, the watch for deletions.
 */
export const modelEpics: readonly Epic[] = [
  ...selectionEpics,
  ...hydrationEpics,
  onAssignUser,
  ...liveItemEpics,
  ...liveItems.flatMap(({ epics }) => epics.epics),
]
