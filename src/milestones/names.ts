/**
 * Names shared by the milestone class, requests and placeholder; it imports nothing.
 */
export const MILESTONE_CLASS_NAME = 'MilestoneDomain'
export const MILESTONE_COLLECTION = 'milestones'
