import {
  catchError,
  concat,
  defer,
  EMPTY,
  from,
  interval,
  map,
  NEVER,
  type Observable,
  of,
  retry,
  sample,
  skip,
  startWith,
  switchMap,
  throwError,
  timer,
} from 'rxjs'
import { judgeFailure } from '~/core-utilities/failures'
import { apiUrl } from '~/core-utilities/rest-access'
import type { Services } from '~/platform/services'
import { ViewMode } from '~/state/view-mode'
import { convertTasks } from './calendar-events'
import { type DateRange, getMonthKey } from './calendar-range'
import type { CalendarEvent, CalendarTask } from './calendar-task'
import { buildLogger } from './logger'

const ATTEMPTS = 3
const RETRY_DELAY = 1000
const WATCH_DELAY = 5000
/** Until it is tried again by itself after an outage. */
const OUTAGE_DELAY = 10_000
/** A burst of changes leads to one loading. */
const SAMPLE_PERIOD = 5000

const logger = buildLogger('loading')

export type CalendarServices = Pick<Services, 'FirebaseUtil' | 'fetchUtils'>

/** What a step of the loading changes; without events those that are held stay. */
export interface CalendarStep {
  mode: ViewMode
  events?: readonly CalendarEvent[]
}

/** The network failed, or cut the answer off: the next attempt may do better. */
const mayPass = (error: unknown) => error instanceof TypeError || error instanceof SyntaxError

const request = (
  services: CalendarServices,
  orgId: string,
  range: DateRange,
): Observable<CalendarStep> => {
  const { start, end } = range
  const query = `timestart=${start.getTime()}&timeend=${end.getTime()}`
  const url = `${apiUrl('calendar', 'organizations', orgId)}?${query}`
  return defer(() => from(services.fetchUtils.requestWithAuth<CalendarTask[] | null>(url))).pipe(
    retry({
      count: ATTEMPTS,
      delay: (error, count) =>
        mayPass(error) ? timer(count * RETRY_DELAY) : throwError(() => error),
    }),
    map((tasks): CalendarStep => {
      if (tasks && !Array.isArray(tasks)) throw new Error('The calendar got no list of tasks')
      return { mode: ViewMode.SUCCESS, events: convertTasks(tasks ?? []) }
    }),
    catchError((err) => {
      logger.warn({ err }, 'The calendar could not be loaded')
      const again$ = timer(OUTAGE_DELAY).pipe(switchMap(() => request(services, orgId, range)))
      return concat(
        of<CalendarStep>({ mode: ViewMode.getErrorMode(), events: [] }),
        judgeFailure(err) === 'passing' ? again$ : EMPTY,
      )
    }),
  )
}

/** False at each start, then true whenever the schedules of the month have changed. */
const watchSchedules = ({ FirebaseUtil }: CalendarServices, orgId: string, range: DateRange) =>
  defer(() =>
    FirebaseUtil.firebaseRef('taskScheduleUpdated', orgId, String(getMonthKey(range)))
      .observe('value')
      .pipe(
        skip(1),
        sample(interval(SAMPLE_PERIOD)),
        map(() => true),
        startWith(false),
      ),
  ).pipe(
    retry({ count: ATTEMPTS, delay: (_error, count) => timer(count * WATCH_DELAY) }),
    catchError((err) => {
      logger.warn({ err }, 'The calendar no longer follows changes')
      return NEVER
    }),
  )

/** Loads the tasks of a range, and loads them again, without a sign of it, when they change. */
export const loadCalendar = (
  services: CalendarServices,
  orgId: string,
  range: DateRange,
): Observable<CalendarStep> =>
  defer(() => {
    let { mode }: CalendarStep = { mode: ViewMode.LOADING }
    return watchSchedules(services, orgId, range).pipe(
      switchMap((isChange) =>
        concat(
          isChange && mode === ViewMode.SUCCESS ? EMPTY : of({ mode: ViewMode.LOADING }),
          request(services, orgId, range),
        ),
      ),
      map((step) => {
        mode = step.mode
        return step
      }),
    )
  })
