import { getLinkId } from '~/core-utilities/links'
import { isAssetCollection, type RequirementRecord } from '~/requirements/requirement-record'

/** The task that asks: for an asset's requirement the asset's own, not the template's. */
export const getTaskOf = (requirement: RequirementRecord) =>
  isAssetCollection(requirement.collection) ? requirement.assetTask : requirement.task

export const getTaskId = (requirement: RequirementRecord) =>
  getLinkId(requirement, isAssetCollection(requirement.collection) ? 'assetTask' : 'task')
