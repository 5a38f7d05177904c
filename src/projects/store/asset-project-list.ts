import { projectReduxItem } from '~/app/model/live-items'
import { projectStates } from '~/app/navigation/state-names'
import { keepCopies } from '~/core-utilities/storage'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { buildLogger } from '~/projects/logger'
import { ASSET_PROJECT_COLLECTION, PROJECT_COLLECTION } from '~/projects/names'
import type { AssetProjectRecord } from '~/projects/project-record'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { buildReduxItemListSupportEpics } from '~/state/items/item-list-support'
import { listToArray } from '~/state/lists/displayed-list'
import { ReduxList } from '~/state/lists/redux-list'
import {
  type AssetProjectFilter,
  applySortOptions,
  defaultFilterOptions,
  defaultSortOptions,
  isItemVisible,
} from './asset-project-filter'
import { getAssetProjectList } from './selectors'

const logger = buildLogger('redux')

/** The assets of the current project, for as long as their page is shown. */
export const reduxList = new ReduxList<AssetProjectRecord, AssetProjectFilter>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getAssetProjectList,
  cacheOptions: keepCopies(getAssetProjectList.prefix),
  pageSize: 100,
  hasParentId: true,
  listPath: (projectId) => `${PROJECT_COLLECTION}/${projectId}/assets`,
  syncNotifier: buildParentChannelSyncNotifier(
    PROJECT_COLLECTION,
    'assets',
    'asset-project syncNotifier',
  ),
  useDelete: true,
  // Finished work stays, also when this device has not heard yet that it is finished.
  deleteItemPath: (id) => `${ASSET_PROJECT_COLLECTION}/${id}?isOpen=true`,
  useAutoFilter: true,
  useFilterOptions: true,
  useSortOptions: true,
  defaultFilterOptions,
  defaultSortOptions,
  isVisible: isItemVisible,
  applySortOptions,
  // Nothing judges the items of an unfiltered list, and one may have been put away meanwhile.
  listToArray: (settings, state) =>
    listToArray(settings, state).filter(
      ({ isArchived }) => state.filterOptions?.isArchived || !isArchived,
    ),
  logger,
})

reduxList.epics.addEpics(
  buildReduxItemListSupportEpics({
    actions: reduxList.actions,
    getState: getAssetProjectList,
    navStates: [projectStates.projectsAssetProjectsList],
    reduxItem: projectReduxItem,
    logger,
  }),
)
