/*
 * Joins epics from the model's modules into one ordered list. Groups that come as arrays are
 * spread in at their place, and the epics carried by the live items close the list.
 */
import type { Epic } from '~/state/epics/epic'
import { choiceEpics } from './choose'
import { deletionEpics } from './deletion-watch'
import { onPrjOrAstChanged } from './joined-asset'
import * as lastAccessed from './last-accessed'
import {
  assetProjectReduxItem,
  assetReduxItem,
  liveItemEpics,
  organizationReduxItem,
  orgProfileReduxItem,
  projectReduxItem,
} from './live-items'
import { onNavEpic } from './on-nav'
import { onNavToEntity } from './on-nav-to-entity'
import { onReturn } from './on-return'
import { onAssignUser } from './user-profile'

/**
 * Taken together for their epics: flatMap below flattens them in this order, so they stand after
 * the deletion watchers.
 */
const liveItems = [
  assetProjectReduxItem,
  assetReduxItem,
  organizationReduxItem,
  orgProfileReduxItem,
  projectReduxItem,
]

/** In the order in which they react to one action. */
export const modelEpics: readonly Epic[] = [
  lastAccessed.onProjectSelected,
  lastAccessed.onAssetSelected,
  onPrjOrAstChanged,
  lastAccessed.onOrganizationSelected,
  ...choiceEpics,
  lastAccessed.onLastAccessedChanged,
  lastAccessed.onLoginHydrateUserPrefs,
  lastAccessed.onHydrateUserPrefsSelectOrganization,
  lastAccessed.onHydrateUserPrefsSelectProject,
  lastAccessed.onHydrateUserPrefsSelectAsset,
  onAssignUser,
  lastAccessed.onDeleteOrganization,
  lastAccessed.onDeleteProject,
  lastAccessed.onDeleteAsset,
  onNavToEntity,
  onNavEpic,
  onReturn,
  ...liveItemEpics,
  ...deletionEpics,
  ...liveItems.flatMap(({ epics }) => epics.epics),
]
