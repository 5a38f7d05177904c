import { getLinkId } from '~/core-utilities/links'
import { buildLogger } from './logger'

/** Whose tasks a list shows. While one of the last three is on, they alone decide. */
export interface UserFilter {
  user: {
    assignedToAny?: boolean
    assignedToNone?: boolean
    assignedByUser?: boolean
    assignedToUser?: boolean
    assignedToTeam?: boolean
  }
  /** Who the member is, for those three. */
  own?: OwnIds
}

export interface OwnIds {
  /** The member's person records. */
  people: readonly string[]
  /** The teams that these belong to. */
  teams: readonly string[]
}

const NOBODY: OwnIds = { people: [], teams: [] }

const logger = buildLogger('filters')

function isShown(task: object, { user, own = NOBODY }: UserFilter) {
  const isOneOf = (ids: readonly string[], field: string) => {
    const id = getLinkId(task, field)
    return id !== null && ids.includes(id)
  }
  const { assignedByUser, assignedToUser, assignedToTeam } = user
  if (assignedByUser || assignedToUser || assignedToTeam)
    return (
      (assignedByUser && isOneOf(own.people, 'scheduledBy')) ||
      (assignedToUser && isOneOf(own.people, 'assignedTo')) ||
      (assignedToTeam && isOneOf(own.teams, 'assignedTo'))
    )
  return getLinkId(task, 'assignedTo') ? user.assignedToAny : user.assignedToNone
}

/** Whether a task is hidden by whom it is assigned to. */
export function removeByUserAssignment(task: object, filterOptions: UserFilter) {
  try {
    return !isShown(task, filterOptions)
  } catch (err) {
    logger.error({ err }, 'An error occurred filtering the user results')
    return false
  }
}
