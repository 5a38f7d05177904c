import type { FileAssetStatus } from './requirement-record'

interface Reviewed {
  status?: FileAssetStatus | null
  isArchived?: boolean | null
}

/**
 * What is sent when an approver chooses a status: the one that the file has already means taking it
 * back. Null stands for nothing to change.
 */
export function toggleReview({ status, isArchived }: Reviewed, chosen: FileAssetStatus) {
  if (chosen !== status) return chosen
  if (status === 'submitted') return null
  return isArchived || status === 'archived' ? chosen : 'submitted'
}
