import type { Fields } from '~/domain/entities'
import { PROJECT_STATUSES } from '~/projects/project-status'

/** How far the work on a project, or on an asset within it, has come. The server alone changes it. */
export const workStatusFields = {
  status: {
    type: 'string',
    inList: PROJECT_STATUSES,
    defaultValue: 'pending',
  },
  completedOn: { type: 'Date', nullable: true },
  completedBy: { type: 'string', nullable: true },
  cancelledOn: { type: 'Date', nullable: true },
  cancelledBy: { type: 'string', nullable: true },
} as const satisfies Fields
