/**
 * Names the record classes and collections of projects and their assets.
 */
export const PROJECT_CLASS_NAME = 'ProjectDomain'
export const PROJECT_COLLECTION = 'projects'
export const ASSET_PROJECT_CLASS_NAME = 'AssetProjectDomain'
export const ASSET_PROJECT_COLLECTION = 'asset-projects'
