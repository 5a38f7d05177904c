import {
  catchError,
  concat,
  defer,
  EMPTY,
  filter,
  from,
  interval,
  map,
  NEVER,
  type Observable,
  of,
  race,
  retry,
  sample,
  skip,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs'
import { hasNoAnswer, judgeFailure } from '~/core-utilities/failures'
import { apiUrl } from '~/core-utilities/rest-access'
import type { Services } from '~/platform/services'
import { untilSilence } from '~/state/requests/until-silence'
import { back$ } from '~/state/syncing/back-off'
import { ViewMode } from '~/state/view-mode'
import { convertTasks } from './calendar-events'
import { type DateRange, getMonthKey } from './calendar-range'
import type { CalendarEvent, CalendarTask } from './calendar-task'
import { buildLogger } from './logger'

/** So often it is tried again soon, and a watch at all. */
const ATTEMPTS = 3
const RETRY_DELAY = 1000
const WATCH_DELAY = 5000
/** Between the tries of a longer outage. */
const OUTAGE_DELAY = 10_000
/** A burst of changes leads to one loading. */
const SAMPLE_PERIOD = 5000

const logger = buildLogger('loading')

export type CalendarServices = Pick<Services, 'FirebaseUtil' | 'fetchUtils'>

/** What is asked for, and whether anybody looks at it. */
interface ShownMonth {
  orgId: string
  range: DateRange
  isOnScreen$: Observable<boolean>
}

/** What a step of the loading changes; without events those that are held stay. */
export interface CalendarStep {
  mode: ViewMode
  events?: readonly CalendarEvent[]
}

/** How long to wait after so many failures, in ms; null where another try changes nothing. */
function getDelay(error: unknown, failures: number) {
  // The network failed, or cut the answer off.
  const isCut = error instanceof TypeError || error instanceof SyntaxError
  if (isCut && failures <= ATTEMPTS) return failures * RETRY_DELAY
  return judgeFailure(error) === 'passing' ? OUTAGE_DELAY : null
}

/** A value as soon as somebody looks: until then nothing is asked for. */
const onceOnScreen = ({ isOnScreen$ }: ShownMonth) => isOnScreen$.pipe(filter(Boolean), take(1))

const request = (
  services: CalendarServices,
  month: ShownMonth,
  failures = 1,
): Observable<CalendarStep> => {
  const { orgId, range } = month
  const { start, end } = range
  const query = `timestart=${start.getTime()}&timeend=${end.getTime()}`
  const url = `${apiUrl('calendar', 'organizations', orgId)}?${query}`
  const answer$ = defer(() => from(services.fetchUtils.requestWithAuth<CalendarTask[] | null>(url)))
  return untilSilence(answer$).pipe(
    map((tasks): CalendarStep => {
      if (tasks && !Array.isArray(tasks)) throw new Error('The calendar got no list of tasks')
      return { mode: ViewMode.SUCCESS, events: convertTasks(tasks ?? []) }
    }),
    catchError((err) => {
      logger.warn({ err }, 'The calendar could not be loaded')
      const delay = getDelay(err, failures)
      const again$ = race(timer(delay ?? 0), back$).pipe(
        take(1),
        switchMap(() => onceOnScreen(month)),
        switchMap(() => request(services, month, failures + 1)),
      )
      const mode = hasNoAnswer(err) ? ViewMode.ENONET : ViewMode.getErrorMode()
      return concat(of<CalendarStep>({ mode, events: [] }), delay === null ? EMPTY : again$)
    }),
  )
}

/** False at each start, then true whenever the schedules of the month have changed. */
const watchSchedules = ({ FirebaseUtil }: CalendarServices, { orgId, range }: ShownMonth) =>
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

/** Loads the tasks of a month, and loads them again, without a sign of it, when they change. */
export const loadCalendar = (
  services: CalendarServices,
  month: ShownMonth,
): Observable<CalendarStep> =>
  defer(() => {
    let { mode }: CalendarStep = { mode: ViewMode.LOADING }
    return watchSchedules(services, month).pipe(
      switchMap((isChange) =>
        onceOnScreen(month).pipe(
          switchMap(() =>
            concat(
              isChange && mode === ViewMode.SUCCESS ? EMPTY : of({ mode: ViewMode.LOADING }),
              request(services, month),
            ),
          ),
        ),
      ),
      map((step) => {
        mode = step.mode
        return step
      }),
    )
  })
