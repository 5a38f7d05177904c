import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { navToEntity } from '~/app/model/actions'
import type { CalendarEvent } from '~/calendar/calendar-task'
import { Link } from '~/core-components/buttons/link'
import { ListItem } from '~/core-components/lists/rows'
import { useStoreContext } from '~/state/components/fuse'
import { getScheduleIcon } from '~/tasks/components/assignment/assignment-accessors'
import { getScheduleStatus } from '~/tasks/schedule-status'

interface RecordWayProps {
  id: string
  collection: string
  label?: string | null
}

/** Leads to a record, and leaves the event around it alone. */
const RecordWay = ({ id, collection, label }: RecordWayProps) => {
  const { dispatch } = useStoreContext()
  const open = (event: MouseEvent) => {
    event.stopPropagation()
    dispatch(navToEntity({ id, collection }))
  }
  return (
    <Link className="AgendaEvent__link" isActive={false} onClick={open}>
      {label}
    </Link>
  )
}

interface AgendaEventProps {
  event: CalendarEvent
  /** Its hours on that day. */
  time: string
  onSelect(event: CalendarEvent): void
}

/** A task with all that is to know of it before the work. */
export const AgendaEvent = ({ event, time, onSelect }: AgendaEventProps) => {
  const { title, task } = event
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
          <RecordWay id={task.id} collection={task.collection} label={title} />
        </dd>
        <dt>Project: </dt>
        <dd>{[project?.name ?? '', assetName].filter((name) => name !== undefined).join(' | ')}</dd>
        <dt>Assigned To:</dt>
        <dd>{assignedTo ? <RecordWay {...assignedTo} label={assignedTo.name} /> : '-'}</dd>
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
