/*
 * Compares the shown records with the wanted ids and returns one action, or none. The asset
 * project follows from the next project and asset, so it is worked out first, and its change
 * decides between `hydrateProject` and a plain selection.
 */
import { getId } from '~/core-utilities/links'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import type { ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'
import { hydrateOrganization, hydrateProject, selectedAsset, selectedProject } from './actions'
import { constructAssetProjectId } from './asset-project-id'
import { getAsset, getAssetProject, getOrganization, getProject } from './selectors'

type Id = string | null | undefined

/**
 * The smallest step that brings the model to where a record belongs; null when it is there. What does
 * not belong to an asset leaves the current one within the same organization.
 */
export function syncModel(
  rootState: RootState,
  nextOrgId: Id,
  nextProjectId: Id,
  useAsset: boolean,
  nextAssetId: Id = null,
): ReduxAction | null {
  const orgId = getId(getOrganization(rootState)) ?? null
  const projectId = getId(getProject(rootState)) ?? null
  const assetId = getId(getAsset(rootState)) ?? null
  // Null and not undefined, as the strict comparison with the constructed id needs: undefined
  // against null would look like a change.
  const assetProjectId = getId(getAssetProject(rootState)) ?? null

  // A missing id asks for nothing, so it never counts as a change.
  const changes = (next: Id, current: Id) => Boolean(next) && next !== current
  const isOtherOrg = changes(nextOrgId, orgId)
  const isOtherProject = changes(nextProjectId, projectId)
  const isOtherAsset = useAsset && changes(nextAssetId, assetId)

  const nextPrjId = nextProjectId || projectId
  const keptAssetId = isOtherOrg ? null : assetId
  const nextAstId = (isOtherAsset ? nextAssetId : keptAssetId) ?? null
  const nextAssetProjectId = constructAssetProjectId(nextPrjId, nextAstId)
  const project = { nextPrjId, nextAstId, nextAssetProjectId }

  if (isOtherOrg) return hydrateOrganization({ userId: getSignedInUserId(), nextOrgId, ...project })
  // Comes before the plain selections, which name one id only: with `a1p1` shown, project `p2`
  // makes `a1p2`, so the action must carry both.
  if (nextAssetProjectId !== assetProjectId) return hydrateProject(project)
  if (isOtherProject) return selectedProject(nextPrjId)
  if (isOtherAsset) return selectedAsset(nextAstId)
  return null
}
