/*
 * Formats a task's requirement metrics as a short text.
 */
import type { RequirementMetrics } from '~/tasks/task-record'

/** How many of a task's requirements are done: "3/5". */
export function getFileRequirementMetrics(metrics?: RequirementMetrics | null) {
  if (typeof metrics !== 'object' || !metrics) return '-'
  const { reqCount = 0, reqCancelled = 0, reqSubmitted = 0, reqApproved = 0 } = metrics
  // With 6 requirements, 1 cancelled, 2 submitted and 1 approved this gives "3/5"; a total of 0
  // gives a dash.
  const total = reqCount - reqCancelled
  return total ? `${reqSubmitted + reqApproved}/${total}` : '-'
}
