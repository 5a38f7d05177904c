/*
 * Lists the events day by day, from the chosen date to the end of what is loaded with it.
 * AgendaView walks the days, picks the events that touch each one and leaves out days without
 * work. The functions attached to it tell the calendar widget the range, the title and where its
 * arrows lead. List and title take their bounds from getAgendaRange, so they agree.
 */
import { useMemo } from 'react'
import { getAgendaRange } from '~/calendar/calendar-range'
import type { CalendarEvent } from '~/calendar/calendar-task'
import { RowWindow } from '~/core-components/lists/list'
import { dayjs, formatAs } from '~/core-utilities/dates'
import type { NavigateAction, OwnViewProps } from '~/platform/calendar-widget'
import { AgendaEvent } from './agenda-event'

/**
 * An event that ends at midnight is not on the day that begins then. The second test keeps an
 * event of no length that starts and ends at that midnight.
 */
const isOn = (day: Date, next: Date, { start, end }: CalendarEvent) =>
  start < next && (end > day || start >= day)

/** The hours of an event on one of its days; null when it takes the whole day. */
function describeTime({ start, end, allDay }: CalendarEvent, day: Date, next: Date) {
  // From noon on the 3rd to noon on the 5th, the 3rd shows only the start, the 4th gives null and
  // the 5th shows only the end.
  if (allDay || (start < day && end > next)) return null
  return [start >= day ? formatAs.time(start) : '', end <= next ? formatAs.time(end) : '']
    .filter(Boolean)
    .join(' – ')
}

/** Each day with the beginning of the next; not all begin at midnight. */
function* listDays(date: Date) {
  const { start, end } = getAgendaRange(date)
  for (let day = start; day < end; ) {
    // Counted by the calendar and not as 24 hours, since a day can have 23 or 25.
    const next = new Date(day.getFullYear(), day.getMonth(), day.getDate() + 1)
    yield [day, next] as const
    day = next
  }
}

/** The days that have work, one below the other. */
const AgendaView = ({
  date,
  events = [],
  localizer: { messages },
  onSelectEvent = () => {},
}: OwnViewProps<CalendarEvent>) => {
  const rows = useMemo(() => {
    // Sorts a copy, because sort works in place and the list belongs to the caller. Filtering
    // keeps this order for each day.
    const sorted = [...events].sort((a, b) => a.start.getTime() - b.start.getTime())
    return [...listDays(date)].flatMap(([day, next]) => {
      const ofDay = sorted.filter((event) => isOn(day, next, event))
      if (ofDay.length === 0) return []
      return [
        <h3 key={day.getTime()} className="Agenda__day">
          {formatAs.agendaDay(day)}
        </h3>,
        ...ofDay.map((event) => (
          <AgendaEvent
            key={`${day.getTime()} ${event.task.id}`}
            event={event}
            time={describeTime(event, day, next) ?? String(messages.allDay)}
            onSelect={onSelectEvent}
          />
        )),
      ]
    })
  }, [date, events, messages, onSelectEvent])
  return (
    <div className="Agenda">
      {rows.length > 0 ? (
        <RowWindow>{rows}</RowWindow>
      ) : (
        <p className="Agenda__empty">{String(messages.noEventsInRange)}</p>
      )}
    </div>
  )
}

export const Agenda = Object.assign(AgendaView, {
  range: getAgendaRange,
  /** From month to month: each range reaches into the next one. */
  navigate(date: Date, action: NavigateAction) {
    // PREV goes to the first of the month that holds the day before: 20 January leads to 1
    // January, and 1 January to 1 December. Any other action leaves the date as it is.
    const month = dayjs(date).startOf('month')
    if (action === 'NEXT') return month.add(1, 'month').toDate()
    return action === 'PREV' ? dayjs(date).subtract(1, 'day').startOf('month').toDate() : date
  },
  title(date: Date) {
    const { start, end } = getAgendaRange(date)
    return `${formatAs.day(start)} – ${formatAs.day(end)}`
  },
})
