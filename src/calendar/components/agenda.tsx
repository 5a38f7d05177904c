import { useMemo } from 'react'
import type { CalendarEvent } from '~/calendar/calendar-task'
import { RowWindow } from '~/core-components/lists/list'
import { dayjs, formatAs } from '~/core-utilities/dates'
import type { NavigateAction, OwnViewProps, ViewSettings } from '~/platform/calendar-widget'
import { AgendaEvent } from './agenda-event'

const DAYS = 30

const addDays = (date: Date, days: number) => dayjs(date).add(days, 'day').toDate()

const isOn = (day: Date, next: Date, { start, end }: CalendarEvent) =>
  start < next && (end > day || start >= day)

/** The hours of an event on one of its days; null when it takes the whole day. */
function describeTime({ start, end, allDay }: CalendarEvent, day: Date, next: Date) {
  if (allDay || (start < day && end > next)) return null
  return [start >= day ? formatAs.time(start) : '', end <= next ? formatAs.time(end) : '']
    .filter(Boolean)
    .join(' – ')
}

const getDays = (date: Date, length: number) =>
  Array.from({ length: length + 1 }, (_, index) =>
    addDays(dayjs(date).startOf('day').toDate(), index),
  )

/** The days that have work, one below the other. */
const AgendaView = ({
  date,
  length = DAYS,
  events = [],
  localizer: { messages },
  onSelectEvent = () => {},
}: OwnViewProps<CalendarEvent>) => {
  const rows = useMemo(() => {
    const sorted = [...events].sort((a, b) => a.start.getTime() - b.start.getTime())
    return getDays(date, length).flatMap((day) => {
      const next = addDays(day, 1)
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
  }, [date, length, events, messages, onSelectEvent])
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

const endOf = (start: Date, { length = DAYS }: ViewSettings) => addDays(start, length)

export const Agenda = Object.assign(AgendaView, {
  range: (start: Date, settings: ViewSettings) => ({ start, end: endOf(start, settings) }),
  navigate(date: Date, action: NavigateAction, settings: ViewSettings) {
    if (action === 'PREV') return addDays(date, -(settings.length ?? DAYS))
    return action === 'NEXT' ? endOf(date, settings) : date
  },
  title: (start: Date, settings: ViewSettings) =>
    `${formatAs.day(start)} – ${formatAs.day(endOf(start, settings))}`,
})
