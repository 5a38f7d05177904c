import dayjs from 'dayjs'
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react'
import {
  Calendar,
  type CalendarProps,
  type Components,
  DateLocalizer,
  dayjsLocalizer,
  type EventProps,
  type Messages,
  type NavigateAction,
  type ToolbarProps,
  type View,
} from 'react-big-calendar'
import { closeFullDay, useFullDayList } from './full-day-list'
import 'react-big-calendar/lib/css/react-big-calendar.css'

export type { EventProps, NavigateAction, ToolbarProps, View }

const { formats, format, startOfWeek, add, endOf } = dayjsLocalizer(dayjs)

interface Span {
  start: Date
  end: Date
  allDay?: boolean
}

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

const toDay = (date: Date) => new Date(date).setHours(0, 0, 0, 0)
const countDays = ({ start, end }: Span) => Math.floor((end.getTime() - start.getTime()) / DAY)

/** Each at its own beginning: where the clocks go forward at midnight, a day begins at one o'clock. */
function listDays(start: Date, end: Date) {
  const days = [new Date(toDay(start))]
  for (;;) {
    const last = days.at(-1) as Date
    const next = new Date(last.getFullYear(), last.getMonth(), last.getDate() + 1)
    if (next > end) return days
    days.push(next)
  }
}

/**
 * With the words of the date library, and its ways from day to day. Its further reckoning is slow among
 * thousands of events.
 */
const localizer = Object.assign(new DateLocalizer({ formats, format, firstOfWeek: startOfWeek }), {
  add,
  endOf,
  range: listDays,
  /** All weeks of a month. */
  visibleDays(date: Date) {
    const [first, last] = [dayjs(date).startOf('month'), dayjs(date).endOf('month')]
    return listDays(first.startOf('week').toDate(), last.endOf('week').toDate())
  },
  isSameDate: (a: Date, b: Date) => toDay(a) === toDay(b),
  // Each day has all 24 hours, and an event stands where its clock does, also where an hour was left out.
  getTotalMin: () => DAY / MINUTE - 1,
  getMinutesFromMidnight: () => 0,
  getDstOffset(start: Date, date: Date) {
    const passed = Math.floor((date.getTime() - start.getTime()) / MINUTE)
    return date.getHours() * 60 + date.getMinutes() - passed
  },
  /** Where it differs at both ends of a day, the hours beside it are those of the day before. */
  getTimezoneOffset: (date: Date) => new Date(date.getTime() - 1).getTimezoneOffset(),
  /** Each day asks it of each event of its week. */
  inRange: (date: Date, from: Date, to: Date, unit?: 'day' | 'minutes') =>
    unit === 'day'
      ? toDay(from) <= date.getTime() && date.getTime() <= to.getTime()
      : from <= date && date <= to,
  inEventRange: ({ event, range }: Record<'event' | 'range', Span>) =>
    event.start.getTime() < new Date(range.end).setHours(24, 0, 0, 0) &&
    (event.end > range.start || event.start >= range.start),
  /** By day, and there the longest first. */
  sortEvents: ({ evtA: a, evtB: b }: Record<'evtA' | 'evtB', Span>) =>
    toDay(a.start) - toDay(b.start) ||
    countDays(b) - countDays(a) ||
    Number(b.allDay ?? false) - Number(a.allDay ?? false) ||
    a.start.getTime() - b.start.getTime() ||
    a.end.getTime() - b.end.getTime(),
})

/** What a view of a page's own is given besides the events. */
export interface OwnViewProps<Event extends object> {
  date: Date
  events?: Event[]
  localizer: { messages: Messages<Event> }
  onSelectEvent?(event: Event): void
}

/** The widget lays the events of a week into a row of a table, which may hold nothing but cells. */
// biome-ignore lint/a11y/useSemanticElements: the rows around it are no real ones either
const WeekCell = ({ children }: { children: ReactNode }) => <div role="cell">{children}</div>

type Given<Event extends object> = Omit<CalendarProps<Event>, 'localizer' | 'components'> & {
  components: Components<Event>
}

/** Shows events by month, week and day. It measures its rows at the start, so it waits for its place. */
export function CalendarWidget<Event extends object>({ components, ...props }: Given<Event>) {
  const [hasPlace, setHasPlace] = useState(false)
  const holder = useRef<HTMLDivElement>(null)
  const onShowMore = useFullDayList()
  const allComponents = useMemo(() => ({ ...components, weekWrapper: WeekCell }), [components])
  useEffect(() => {
    const observer = new ResizeObserver(() => {
      if (holder.current?.offsetHeight) setHasPlace(true)
      // Another page came.
      else closeFullDay()
    })
    if (holder.current) observer.observe(holder.current)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={holder} className="CalendarWidget">
      {hasPlace && (
        <Calendar<Event>
          {...props}
          components={allComponents}
          localizer={localizer}
          onShowMore={onShowMore}
        />
      )}
    </div>
  )
}
