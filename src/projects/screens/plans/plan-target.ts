import { getAsset, getAssetProject, getProject } from '~/app/model/selectors'
import { getId } from '~/core-utilities/links'
import { getFullName } from '~/projects/domain/asset-project'
import type { RootState } from '~/state/root-state'

/** Whose plan a file holds. */
export interface PlanTarget {
  /** The id of the project, or of the asset in it. */
  project: string
  assetLevel: boolean
  /** Of a project: its own tasks, or those of its template for assets. */
  type?: 'project' | 'asset'
}

export const toMethod = ({ assetLevel }: PlanTarget, action: 'import' | 'export') =>
  `${assetLevel ? 'asset-projects' : 'projects'}/${action}`

/** How notes call the plan. Only the asset that the member is at has its name at hand. */
export function nameOfPlan(state: RootState, { project: id, assetLevel }: PlanTarget) {
  const project = getProject(state)
  const isHere = assetLevel && getId(getAssetProject(state)) === id
  const name = project?.name ?? ''
  return isHere ? getFullName(project, getAsset(state), name) : name
}
