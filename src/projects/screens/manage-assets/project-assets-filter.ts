/*
 * Gathers a project's members into a map from asset id to work status, and uses that map to filter
 * and group assets. An asset without an entry counts as outside the project, so one lookup gives
 * both membership and status. No state is kept between calls.
 */
import { getLinkId } from '~/core-utilities/links'
import { naturalCompare, sortByProperty } from '~/core-utilities/lists'
import { buildLogger } from '~/projects/logger'
import type { ReduxListSortOptions } from '~/state/lists/list-state'

const logger = buildLogger('filters')

export interface FilteredAsset {
  $id: string
  name?: string | null
  identifier?: string | null
  isDeleting?: boolean
}

/** The assets of a project: how far the work on each has come, by the asset's id. */
export type ProjectMembers = Readonly<Record<string, string | undefined>>

/**
 * A member is hidden unless its status is set to true here. Assets outside have no status and
 * depend on inProject.no alone.
 */
export interface ManageAssetsFilterOptions {
  status: Record<string, boolean | undefined>
  showInProject: boolean
  inProject: { yes: boolean; no: boolean }
}

function createAssetProjectsFilter(assetProjects: object): ProjectMembers {
  const members: Record<string, string> = {}
  try {
    for (const record of Object.values(assetProjects)) {
      const assetId = getLinkId(record, 'asset')
      // The fallback keeps the value from being empty, which the other functions would take for an
      // asset outside the project.
      if (assetId && !record.isDeleting) members[assetId] = record.status || 'pending'
    }
  } catch (err) {
    logger.error({ err }, 'failed to createAssetProjectsFilter')
  }
  // After an error this holds the members gathered up to then.
  return members
}

function filterAssetsOptions<Asset extends FilteredAsset>(
  assets: readonly Asset[],
  { inProject, status }: ManageAssetsFilterOptions,
  members: ProjectMembers,
) {
  const isShown = (asset: Asset | null | undefined) => {
    if (!asset || asset.isDeleting) return false
    const work = members[asset.$id]
    // With pending switched off, a pending member is hidden even if inProject.yes is true.
    return work ? inProject.yes && status[work] === true : inProject.no
  }
  return assets.filter((asset) => {
    try {
      return isShown(asset)
    } catch (err) {
      // No error may hide an asset.
      logger.error({ err }, 'error with filterAssetsOptions')
      return true
    }
  })
}

function sortAssetsOptions<Asset extends FilteredAsset>(
  list: Asset[] | Record<string, Asset>,
  { currentMethod, property }: ReduxListSortOptions,
) {
  // An array is sorted in place, so a caller that still needs the old order passes a copy.
  const assets = Array.isArray(list) ? list : Object.values(list)
  // Sorting by id gives a steady order that does not depend on how the records arrived.
  if (currentMethod === 'none') return assets.sort(sortByProperty('$id', true))
  // Every method other than "none" and "descending" sorts upwards.
  const isAscending = currentMethod !== 'descending'
  const read = (asset: Asset) => asset[property as keyof Asset]
  return assets.sort((a, b) => naturalCompare(read(a), read(b), isAscending, true))
}

/**
 * Two passes keep the incoming order within each group: x, y, z with only y as a member gives y,
 * x, z.
 */
const sortByAssetProjects = <Asset extends FilteredAsset>(
  assets: readonly Asset[],
  members: ProjectMembers,
) => [...assets.filter(({ $id }) => members[$id]), ...assets.filter(({ $id }) => !members[$id])]

/** Relates the assets of an organization to those that a project has taken in. */
export const ProjectAssetsFilterService = {
  createAssetProjectsFilter,
  filterAssetsOptions,
  sortAssetsOptions,
  sortByAssetProjects,
}

declare module '~/platform/services' {
  interface Services {
    ProjectAssetsFilterService: typeof ProjectAssetsFilterService
  }
}
