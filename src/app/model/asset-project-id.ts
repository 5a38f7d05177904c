// The id of an asset within a project is that of the asset, followed by that of the project.

type Id = string | null | undefined

const isText = (id: Id) => typeof id === 'string'

export function constructAssetProjectId(projectId: string, assetId: string): string
export function constructAssetProjectId(projectId: Id, assetId: Id): string | null
export function constructAssetProjectId(projectId: Id, assetId: Id) {
  return isText(projectId) && isText(assetId) ? assetId + projectId : null
}

export const deconstructAssetId = (projectId: Id, assetProjectId: Id) =>
  isText(projectId) && isText(assetProjectId)
    ? assetProjectId.slice(0, assetProjectId.length - projectId.length)
    : null

export const deconstructProjectId = (assetId: Id, assetProjectId: Id) =>
  isText(assetId) && isText(assetProjectId) ? assetProjectId.slice(assetId.length) : null
