/*
 * Joins the organization, the shown date and the loaded tasks into the props of the view. A change
 * of organization, range or retry count starts a new load, and its steps are folded by take() into
 * one held state together with moves made in the schedule dialog. Selecting an event opens that
 * dialog, and the new schedule enters the same fold, so the event moves without waiting for a
 * load.
 */
import type { ComponentProps } from 'react'
import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  EMPTY,
  ignoreElements,
  map,
  merge,
  pairwise,
  Subject,
  scan,
  startWith,
  switchMap,
  tap,
} from 'rxjs'
import { getOrganizationReduxItem } from '~/app/model/selectors'
import { buildOrganizationLink$ } from '~/app/navigation/breadcrumb-links'
import { readSchedule, type Schedule, updateEventSchedule } from '~/calendar/calendar-events'
import { type DateRange, getDateRange, rangesAreEqual } from '~/calendar/calendar-range'
import type { CalendarEvent } from '~/calendar/calendar-task'
import { type CalendarStep, loadCalendar } from '~/calendar/load-calendar'
import { buildLogger } from '~/calendar/logger'
import { dayjs, today$ } from '~/core-utilities/dates'
import { getDomainInstance } from '~/domain/redux-utils'
import type { Services } from '~/platform/services'
import { fuse } from '~/state/components/fuse'
import { pageOf } from '~/state/components/states-on-page'
import { ViewMode } from '~/state/view-mode'
import { openScheduleDialog } from '~/tasks/dialogs/schedule-dialog'
import { OrgCalendarView } from './org-calendar-view'

const logger = buildLogger('components')

const SERVICES = ['$modal', '$permissions', 'FirebaseUtil', 'fetchUtils'] as const
/**
 * Empty at first. The code below holds on to this very object, so the services have to be put into
 * it and not into a new one.
 */
const dependencies = {} as Pick<Services, (typeof SERVICES)[number]>

interface Held {
  mode: ViewMode
  events: readonly CalendarEvent[]
}

const NOTHING_YET: Held = { mode: ViewMode.LOADING, events: [] }

/** A task that was moved here; nothing when the calendar has loaded since. */
interface Move {
  /**
   * The list that was shown when the dialog was opened, compared by identity to notice a newer
   * one.
   */
  from: readonly CalendarEvent[]
  id: string
  schedule: Schedule
}

/**
 * Tells the two apart by this one key, so a loading step must never carry a from.
 */
const isMove = (step: CalendarStep | Move): step is Move => 'from' in step

/**
 * What a step leaves out stays as it was, so a step with only a mode keeps the events on the page.
 * A move that started from an older list is dropped, because the newer list takes precedence.
 */
function take(held: Held, step: CalendarStep | Move): Held {
  if (!isMove(step)) return { ...held, ...step }
  return step.from === held.events
    ? { ...held, events: updateEventSchedule(held.events, step.id, step.schedule) }
    : held
}

const getFirstOfMonth = (day: Date | number) => dayjs(day).startOf('month').toDate()

/** Where the calendar goes on a new day: with it, as long as it shows the present. */
function followDay(shown: Date, [former, today]: [number, number]) {
  // When 31 March turns into 1 April, a shown 31 March or 1 March becomes 1 April, while 12 March
  // stays: someone went there on purpose or is still looking at it.
  if (dayjs(shown).isSame(former, 'day')) return new Date(today)
  const isOpening = shown.getTime() === getFirstOfMonth(former).getTime()
  return isOpening ? getFirstOfMonth(today) : shown
}

/** The planned work of the current organization, and the way to plan it anew. */
export const OrgCalendar = Object.assign(
  fuse<object, Omit<ComponentProps<typeof OrgCalendarView>, 'key'>>((state$) => () => {
    const { isOnScreen$ } = pageOf(state$)
    const date$ = new BehaviorSubject(getFirstOfMonth(Date.now()))
    // Emits nothing itself, but moves date$ at the turn of a day. It is merged with date$ below
    // only so that it is subscribed as long as the page is. Pairs need two values, so the first
    // day moves nothing.
    const days$ = today$.pipe(
      pairwise(),
      tap((days) => date$.next(followDay(date$.value, days))),
      ignoreElements(),
    )
    const retries$ = new BehaviorSubject(0)
    const moves$ = new Subject<Move>()
    const orgId$ = state$.pipe(
      map((state) => getOrganizationReduxItem(state).id),
      distinctUntilChanged(),
    )
    // Dates of one month give equal ranges, so going from day to day within it loads nothing.
    const range$ = date$.pipe(map(getDateRange), distinctUntilChanged<DateRange>(rangesAreEqual))

    const held$ = merge(
      orgId$.pipe(
        switchMap((orgId) => {
          // A new range or a retry drops the load still under way, so a late answer cannot replace
          // a newer one. Without an organization nothing is loaded and the mode stays LOADING.
          const loaded$ = combineLatest([range$, retries$]).pipe(
            switchMap(([range]) =>
              orgId ? loadCalendar(dependencies, { orgId, range, isOnScreen$ }) : EMPTY,
            ),
          )
          // Stands outside the switch between ranges: another organization clears the events at
          // once, while another month keeps them until its own steps arrive.
          return loaded$.pipe(startWith<CalendarStep>(NOTHING_YET))
        }),
      ),
      moves$,
    ).pipe(scan(take, NOTHING_YET))

    const reschedule = async ({ task }: CalendarEvent, from: readonly CalendarEvent[]) => {
      try {
        await openScheduleDialog(dependencies, task, { mode: 'foreign' })
        // Read after the dialog has closed, to pick up the schedule as it is then. Without an
        // instance nothing moves.
        const instance = await getDomainInstance(task)
        if (instance) moves$.next({ from, id: task.id, schedule: readSchedule(instance) })
      } catch (err) {
        // Without a message the dialog was closed, no more.
        const { message } = (err ?? {}) as { message?: string }
        if (message) logger.error({ err }, 'The schedule of a task could not be opened')
      }
    }

    return combineLatest([held$, merge(date$, days$), buildOrganizationLink$(state$)]).pipe(
      map(([{ mode, events }, date, crumb]) => ({
        mode,
        events,
        date,
        breadcrumbPath: [crumb],
        onNavigate: (next: Date) => date$.next(next),
        onRetry: () => retries$.next(retries$.value + 1),
        // Binds the list of this same emission, which becomes the from of a move.
        onSelectEvent: (event: CalendarEvent) => void reschedule(event, events),
      })),
    )
  })(OrgCalendarView),
  {
    displayName: 'OrgCalendar',
    $inject: SERVICES,
    dependencies,
  },
)
