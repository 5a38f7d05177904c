import type { AssetProjectRecord } from './project-record'

/** How many of the files that are asked for have come: "3/5", or "-" where none are. */
export function getFileRequirementMetrics(metrics: AssetProjectRecord['metrics']) {
  const { reqCount = NaN, reqCancelled = NaN, reqSubmitted = 0, reqApproved = 0 } = metrics ?? {}
  const total = reqCount - reqCancelled
  return total ? `${reqSubmitted + reqApproved}/${total}` : '-'
}
