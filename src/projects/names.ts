export const PROJECT_CLASS_NAME = 'ProjectDomain'
export const PROJECT_COLLECTION = 'projects'
export const ASSET_PROJECT_CLASS_NAME = 'AssetProjectDomain'
export const ASSET_PROJECT_COLLECTION = 'asset-projects'

/** The assets of the current project. */
export const ASSET_LIST_NAME = 'projectAssetList'
export const ASSET_LIST_PREFIX = `@@${ASSET_LIST_NAME}`
/** All assets of an organization, and all of them that a project has, for the choice between them. */
export const ORGANIZATION_ASSETS_NAME = 'organizationAssets'
export const ORGANIZATION_ASSETS_PREFIX = `@@${ORGANIZATION_ASSETS_NAME}`
export const MEMBER_ASSETS_NAME = 'memberAssets'
export const MEMBER_ASSETS_PREFIX = `@@${MEMBER_ASSETS_NAME}`
export const CREATE_PROJECT_NAME = 'createProject'
export const CREATE_PROJECT_PREFIX = `@@${CREATE_PROJECT_NAME}`
export const UPDATE_PROJECT_NAME = 'updateProject'
export const UPDATE_PROJECT_PREFIX = `@@${UPDATE_PROJECT_NAME}`
export const DELETE_PROJECT_NAME = 'deleteProject'
export const DELETE_PROJECT_PREFIX = `@@${DELETE_PROJECT_NAME}`
export const DELETE_ASSET_PROJECT_NAME = 'deleteAssetProject'
export const DELETE_ASSET_PROJECT_PREFIX = `@@${DELETE_ASSET_PROJECT_NAME}`
