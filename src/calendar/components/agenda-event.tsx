/*
 * Draws one row of the agenda, in which a click can mean three things. The row itself hands its
 * event to onSelect, while the links to the task and to its assignee lead to their pages. Both
 * links lie inside the row, so each stops its click from bubbling; otherwise the row would be
 * selected as well.
 */
import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { navToEntity } from '~/app/model/actions'
import { personnelStates } from '~/app/navigation/state-names'
import type { Assignee, CalendarEvent, CalendarTask } from '~/calendar/calendar-task'
import { Link } from '~/core-components/buttons/link'
import { stopPropagation } from '~/core-components/helpers'
import { ListItem } from '~/core-components/lists/rows'
import { TEAM_COLLECTION } from '~/personnel/names'
import { useStoreContext } from '~/state/components/fuse'
import { getScheduleIcon } from '~/tasks/components/assignment/assignment-accessors'
import { getScheduleStatus } from '~/tasks/schedule-status'

/** Leads to the task, and leaves the event around it alone. */
const TaskWay = ({ task: { id, collection, name } }: { task: CalendarTask }) => {
  const { dispatch } = useStoreContext()
  // This link has no target of its own: the click dispatches the navigation, which needs both the
  // id and the collection.
  const open = (event: MouseEvent) => {
    event.stopPropagation()
    dispatch(navToEntity({ id, collection }))
  }
  return (
    <Link className="AgendaEvent__link" isActive={false} onClick={open}>
      {name}
    </Link>
  )
}

/**
 * Any collection but that of teams counts as personnel. A team p1 gives the team page with {
 * teamId: 'p1' }.
 */
const getPage = ({ id, collection }: Assignee) =>
  collection === TEAM_COLLECTION
    ? { to: personnelStates.teamsDetail, toParams: { teamId: id } }
    : { to: personnelStates.personnelDetail, toParams: { personId: id } }

/**
 * Here the handler only stops the bubbling; the way itself comes from the spread target and its
 * parameters.
 */
const AssigneeWay = ({ assignee }: { assignee: Assignee }) => (
  <Link
    className="AgendaEvent__link"
    isActive={false}
    onClick={stopPropagation}
    {...getPage(assignee)}
  >
    {assignee.name}
  </Link>
)

interface AgendaEventProps {
  event: CalendarEvent
  /** Its hours on that day. */
  time: string
  /**
   * Called for clicks on the row outside its two links.
   */
  onSelect(event: CalendarEvent): void
}

/** A task with all that is to know of it before the work. */
export const AgendaEvent = ({ event, time, onSelect }: AgendaEventProps) => {
  const { task } = event
  // A missing project counts as an empty name and only an undefined asset is dropped, so an
  // asset's place after the bar stays the same: "Plant | Pump", or " | Pump" without a project.
  const { assignedTo, assetName, description, project } = task
  return (
    <ListItem
      className={clsx('AgendaEvent', getScheduleStatus(task))}
      onClick={() => onSelect(event)}
    >
      <i className={clsx('AgendaEvent__icon icon', getScheduleIcon(task))} aria-hidden />
      <span className="AgendaEvent__time">{time}</span>
      <dl className="AgendaEvent__facts">
        <dt>Name:</dt>
        <dd className="AgendaEvent__name">
          <TaskWay task={task} />
        </dd>
        <dt>Project: </dt>
        <dd>{[project?.name ?? '', assetName].filter((name) => name !== undefined).join(' | ')}</dd>
        <dt>Assigned To:</dt>
        <dd>{assignedTo ? <AssigneeWay assignee={assignedTo} /> : '-'}</dd>
        {description && (
          <>
            <dt>Description:</dt>
            <dd>{description}</dd>
          </>
        )}
      </dl>
    </ListItem>
  )
}
