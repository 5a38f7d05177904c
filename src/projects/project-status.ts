/** How far a project, or an asset within it, has come, in the order in which choices list it. */
export const PROJECT_STATUSES = [
  'cancelled',
  'pending',
  'in_progress',
  /** A part of the work was rejected: the server alone tells. */
  'has_rejections',
  'complete',
] as const
