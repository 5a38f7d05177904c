/*
 * Builds a Redux list for the pins of one priority level. The place spreads its selectors into the
 * options and lends its prefix to the cache key, while the level goes into the request parameters
 * and the sync notifier. Filtering and sorting come in as functions of their own, so the list
 * itself knows nothing about tasks or dates.
 */
import { copyStorage } from '~/core-utilities/storage'
import { buildUserChannelSyncNotifier } from '~/domain/sync-notifiers'
import { logger } from '~/priorities/logger'
import { USER_PRIORITIES_COLLECTION } from '~/priorities/names'
import type { PinRecord } from '~/priorities/pin-record'
import type { UserPriority } from '~/priorities/user-priority'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import type { PartSelector } from '~/state/slice-parts'
import { applySortOptions } from './pin-dates'
import { defaultFilterOptions, isVisible, type PinFilter } from './pin-filter'
import type { PinListState } from './selectors'

/**
 * Under 'descending' the earliest date comes first and undated pins come last, as the sorting test
 * shows.
 */
export const defaultSortOptions: ReduxListSortOptions = {
  currentMethod: 'descending',
  property: 'date',
}

interface PinListConfig {
  /**
   * Two lists need places with different prefixes, or they would share one cache entry.
   */
  place: PartSelector<PinListState>
  /** Of all pins in the list. */
  priority: UserPriority
}

/** The member's pins of one level. */
export const buildList = ({ place, priority }: PinListConfig) =>
  new ReduxList<PinRecord, PinFilter>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    pageSize: 100,
    hasParentId: false,
    listPath: `next/${USER_PRIORITIES_COLLECTION}`,
    listParams: `priority=${priority}`,
    syncNotifier: buildUserChannelSyncNotifier('priorities', `syncNotifier priorities=${priority}`),
    useDelete: true,
    // The path goes without the `next/` that the list path has.
    deleteItemPath: (id) => `${USER_PRIORITIES_COLLECTION}/${id}`,
    useAutoFilter: true,
    useFilterOptions: true,
    defaultFilterOptions,
    useSortOptions: true,
    defaultSortOptions,
    isVisible,
    applySortOptions,
    cacheOptions: { localForage: copyStorage, key: place.prefix },
    logger,
  })
