/*
 * Draws the calendar page: the widget with its own toolbar, events and agenda, under a status
 * overlay when there is something to report. Date, events and mode come from outside, and choices
 * go back through the callbacks; only the kind of view is kept here.
 */
import { useState } from 'react'
import type { CalendarEvent } from '~/calendar/calendar-task'
import { useToday } from '~/core-components/helpers'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { I18nComponent } from '~/core-utilities/i18n'
import { CalendarWidget, type View } from '~/platform/calendar-widget'
import { ViewMode } from '~/state/view-mode'
import { getScheduleStatus } from '~/tasks/schedule-status'
import { Agenda } from './agenda'
import { CalendarToolbar } from './calendar-toolbar'
import { GridEvent } from './grid-event'
import './org-calendar.css'

/**
 * True stands for the widget's own view, while the agenda brings its own component. Both objects
 * live outside the component, so they stay the same from one draw to the next.
 */
const VIEWS = { month: true, week: true, day: true, agenda: Agenda }
const COMPONENTS = { event: GridEvent, toolbar: CalendarToolbar }

/** So much whole-day work stands above the hours of a week; the rest opens. */
const WHOLE_DAY_ROWS = 4

/** Of any day: there the hours begin to show. */
const MORNING = new Date(1970, 0, 1, 7)

/**
 * Success is missing, so the overlay goes once the events are there. In the modes listed, the
 * widget stays drawn beneath it with the events it was given.
 */
const SHOWN_MODES: ViewMode[] = [ViewMode.LOADING, ViewMode.ENONET, ViewMode.EOTHER]

/**
 * Gives an event in the grid the same status class as its row in the agenda.
 */
const eventPropGetter = ({ task }: CalendarEvent) => ({ className: getScheduleStatus(task) })

interface OrgCalendarViewProps {
  mode: ViewMode
  events: readonly CalendarEvent[]
  /** Shown, with what lies around it. */
  date: Date
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  onNavigate(date: Date): void
  onRetry(): void
  onSelectEvent(event: CalendarEvent): void
  /**
   * Filled in by I18nComponent from the message code at the end.
   */
  viewTitle: string
}

export const OrgCalendarView = I18nComponent(
  ({ mode, events, date, breadcrumbPath, onRetry, viewTitle, ...on }: OrgCalendarViewProps) => {
    // Kept outside the widget, which is built anew when its key changes at the turn of the day;
    // the chosen view survives that.
    const [view, setView] = useState<View>('month')
    const today = useToday()
    return (
      <ProjectLayout useScroll={false} breadcrumbPath={breadcrumbPath} title={viewTitle}>
        <div className={`OrgCalendar scrollarea-${view}`}>
          {SHOWN_MODES.includes(mode) && (
            <StatusOverlayComponent mode={mode} showRetry onClickRetry={onRetry} />
          )}
          <CalendarWidget<CalendarEvent>
            // It marks the day on which it was drawn.
            key={today}
            events={events as CalendarEvent[]}
            date={date}
            view={view}
            views={VIEWS}
            popup
            step={60}
            timeslots={1}
            scrollToTime={MORNING}
            allDayMaxRows={WHOLE_DAY_ROWS}
            eventPropGetter={eventPropGetter}
            components={COMPONENTS}
            onView={setView}
            onKeyPressEvent={(event, press) => {
              // The events of whole days answer by themselves.
              if (press.defaultPrevented || !('key' in press) || press.key !== 'Enter') return
              // A press that was already handled was turned away above, or one Enter would select
              // the event twice. This marks the press as handled in turn.
              press.preventDefault()
              on.onSelectEvent(event)
            }}
            {...on}
          />
        </div>
      </ProjectLayout>
    )
  },
  [{ code: 'organizations.calendar.title', prop: 'viewTitle' }],
)
