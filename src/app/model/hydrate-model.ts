import { constructAssetProjectId } from '~/app/model/asset-project-id'
import { getId } from '~/core-utilities/links'
import { type HydrationHandle, hydrateAsset, hydrateOrganization, hydrateProject } from './actions'
import type { ModelState } from './model-state'

/** Links or instances; what is missing is to be none. */
export interface NextModel {
  organization?: object | null
  project?: object | null
  asset?: object | null
}

/** The action that moves the model to the given records, from the first that differs; or null. */
export function hydrateModel(current: ModelState, next: NextModel, deferred?: HydrationHandle) {
  const differs = (name: keyof NextModel) =>
    (getId(current[name]) ?? null) !== (getId(next[name]) ?? null)

  const nextPrjId = getId(next.project) ?? null
  const nextAstId = getId(next.asset) ?? null
  const asset = {
    nextAstId,
    nextAssetProjectId: constructAssetProjectId(nextPrjId, nextAstId),
    deferred,
  }
  const project = { nextPrjId, ...asset }

  if (differs('organization'))
    return hydrateOrganization({
      userId: getId(current.user) ?? null,
      nextOrgId: getId(next.organization) ?? null,
      ...project,
    })
  if (differs('project')) return hydrateProject(project)
  if (differs('asset')) return hydrateAsset(asset)
  return null
}
