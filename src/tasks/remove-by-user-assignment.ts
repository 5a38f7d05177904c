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

const holdsOneOf = (ids: readonly string[], task: object, field: string) => {
  const id = getLinkId(task, field)
  return id !== null && ids.includes(id)
}

function isShown(task: object, { user, own = NOBODY }: UserFilter) {
  const { assignedByUser, assignedToUser, assignedToTeam } = user
  if (!assignedByUser && !assignedToUser && !assignedToTeam)
    return getLinkId(task, 'assignedTo') ? user.assignedToAny : user.assignedToNone
  return (
    (assignedByUser && holdsOneOf(own.people, task, 'scheduledBy')) ||
    (assignedToUser && holdsOneOf(own.people, task, 'assignedTo')) ||
    (assignedToTeam && holdsOneOf(own.teams, task, 'assignedTo'))
  )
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
