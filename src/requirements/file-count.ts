import { findTraits } from '~/tasks/task-status'
import type { FileRequirement } from './requirement-record'

/** Of a requirement's files; a rejected one does not make up the number that is asked for. */
export const countAccepted = ({
  fileUploadedCount = 0,
  fileRejectedCount = 0,
}: FileRequirement['metrics'] = {}) => fileUploadedCount - fileRejectedCount

/** What keeps the work from being handed in or approved: an enforced number of files that is not there. */
export function findWrongCount(requirement: FileRequirement) {
  const { countIsEnforced, minimumFileCount = 0, maximumFileCount = Infinity } = requirement
  if (!countIsEnforced || findTraits(requirement.status).isLocked) return null
  const count = countAccepted(requirement.metrics)
  if (count < minimumFileCount) return { count, least: minimumFileCount }
  return count > maximumFileCount ? { count, most: maximumFileCount } : null
}
