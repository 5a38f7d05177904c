/*
 * Builds the lists of files handed in for a requirement, one for assets and one for projects. Both
 * come from the same factory and differ only in their place in the state and in the collection of
 * the requirement. The factory returns the list together with component options derived from it,
 * so the two belong together.
 */
import { isRecord } from '~/core-utilities/is-record'
import { sortByProperty } from '~/core-utilities/lists'
import { buildPollingSyncNotifier } from '~/domain/sync-notifiers'
import { logger } from '~/requirements/logger'
import {
  ASSET_FILE_REQUIREMENT_COLLECTION,
  FILE_FULFILLMENT_COLLECTION,
  FILE_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FulfillmentRecord } from '~/requirements/requirement-record'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import type { PartSelector } from '~/state/slice-parts'
import { requirementStorage } from './requirement-list'
import { getAssetRequirementFilesList, getProjectRequirementFilesList } from './selectors'

/** Five minutes: previews and reviews of what was just uploaded come little by little. */
const POLLING = { pollInterval: 10_000, pollCount: 30 }

interface FileListConfig {
  place: PartSelector<ReduxObservableListState<FulfillmentRecord>>
  /** The collection of the requirement. */
  parentPath: string
  /**
   * The collection of the files themselves, used to delete one by its own id.
   */
  resourcePath: string
  childPath: string
}

/**
 * Checks only that the entry is a record; no status hides a file.
 */
export const isVisible = (fulfillment: unknown) => isRecord(fulfillment)

/** What was handed in for a file requirement, in the order of its numbers. */
export function makeReqFileList({ place, parentPath, resourcePath, childPath }: FileListConfig) {
  // place is spread after the base options, so it wins where both set the same key.
  const reduxList = new ReduxList<FulfillmentRecord>({
    ...BASE_REDUX_LIST_OPTIONS,
    ...place,
    pageSize: 100,
    hasParentId: true,
    // For a parent "a" and the child path "files" this ends in "/a/files".
    listPath: (parentId) => `${parentPath}/${parentId}/${childPath}`,
    syncNotifier: buildPollingSyncNotifier(parentPath, childPath, POLLING),
    useDelete: true,
    // Takes the id of the file, not of the requirement, so the parent is no part of the path.
    deleteItemPath: (id) => `${resourcePath}/${id}`,
    isVisible,
    // sort reorders the array it is given and returns that same array.
    applySortOptions: (fulfillments) => fulfillments.sort(sortByProperty('ord', true)),
    cacheOptions: { localForage: requirementStorage, getKey: (id) => `reqFiles-${id}` },
    logger,
  })
  return { reduxList, componentOptions: applyDefaultReduxListComponentOptions(reduxList.options) }
}

export const assetReqFilesList = makeReqFileList({
  place: getAssetRequirementFilesList,
  parentPath: ASSET_FILE_REQUIREMENT_COLLECTION,
  resourcePath: FILE_FULFILLMENT_COLLECTION,
  childPath: 'files',
})

/**
 * Shares its storage and the "reqFiles-" prefix with the asset list, so only the id tells their
 * cache entries apart.
 */
export const projectReqFilesList = makeReqFileList({
  place: getProjectRequirementFilesList,
  parentPath: FILE_REQUIREMENT_COLLECTION,
  resourcePath: FILE_FULFILLMENT_COLLECTION,
  childPath: 'files',
})
