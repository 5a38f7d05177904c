/*
 * Checks the date arithmetic behind the calendar and the stream that loads its tasks. Dates are
 * built and read in local time, so the zone is fixed first and changed only where a test needs
 * another. The loading tests run on fake timers: open() joins loadCalendar to a fake request and a
 * fake watch, and records the modes it passes through. Time is then advanced by hand, and the
 * number of requests shows what was merged, retried or held back. The last tests step the agenda
 * from month to month.
 */
import { BehaviorSubject, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ViewMode } from '~/state/view-mode'
import { convertToEvent, readSchedule, updateEventSchedule } from './calendar-events'
import { floorMonth, getDateRange, getMonthKey } from './calendar-range'
import type { CalendarTask } from './calendar-task'
import { Agenda } from './components/agenda'
import { type CalendarServices, type CalendarStep, loadCalendar } from './load-calendar'

// The clocks of this zone go forward on 11 March 2018, which one of the cases below relies on.
vi.stubEnv('TZ', 'America/New_York')

/**
 * Scheduled at noon, so that an expected midnight shows that the hour was dropped.
 */
const task = (change: Partial<CalendarTask> = {}): CalendarTask => ({
  id: 't1',
  collection: 'tasks',
  name: 'Weld',
  status: 'pending',
  scheduled: new Date(2018, 2, 5, 12).getTime(),
  ...change,
})
/**
 * A local moment in March 2018; months count from 0.
 */
const at = (day: number, hour = 0, minute = 0) => new Date(2018, 2, day, hour, minute)

it('a month is loaded with a week on either side, and watched by its own name', () => {
  // 23:00 on 31 March is already April in UTC, so a range taken from UTC parts would fail here.
  // The start is day 1 - 7 = -6 of March: day 0 is 28 February, so day -6 is the 22nd.
  const range = getDateRange(at(31, 23))
  expect(range).toEqual({
    start: new Date(2018, 1, 22),
    end: new Date(2018, 3, 7, 23, 59, 59, 999),
  })
  // 17,591 days lie between the epoch and 1 March 2018, and 17,591 × 1440 minutes = 25,331,040.
  // The key comes from the middle of the range, about 16 March; its start would give February.
  expect(getMonthKey(range)).toBe(25331040)
  expect(floorMonth(at(1).getTime())).toBe(25331040)
})

// Without useTime the noon of the schedule is ignored: 90 minutes run from midnight to 1:30. Work
// of 2880 minutes ends at its scheduled time instead and reaches back two days, to noon on the
// 3rd. Approved work leaves its schedule on the 5th for the 2nd, when it was approved or
// submitted.
it.each([
  ['a day', {}, at(5), at(6)],
  ['the day on which the clocks go forward', { scheduled: at(11, 12).getTime() }, at(11), at(12)],
  ['a part of a day', { duration: 90 }, at(5), at(5, 1, 30)],
  ['two days', { duration: 2880 }, at(3, 12), at(5, 12)],
  ['an hour until its time', { useTime: true }, at(5, 11), at(5, 12)],
  ['when it was approved', { status: 'approved', approvedOn: at(2, 9).getTime() }, at(2), at(3)],
  ['when it was done', { status: 'approved', submittedOn: at(2, 9).getTime() }, at(2), at(3)],
] as const)('a task takes %s', (_name, change, start, end) => {
  expect(convertToEvent(task(change))).toMatchObject({ start, end, title: 'Weld' })
})

it('a day ends at midnight, also one that begins an hour later', () => {
  // On 30 April 2027 the clocks in Cairo skip from midnight to one o'clock. That day has 23 hours,
  // so its start plus 24 hours would end it at 1:00 on 1 May.
  vi.stubEnv('TZ', 'Africa/Cairo')
  const scheduled = new Date(2027, 3, 30, 12).getTime()
  const end = new Date(2027, 4, 1)
  expect(convertToEvent(task({ scheduled }))).toMatchObject({ end })
  // The hook after each test resets only the timers, so the zone is put back here for the tests
  // that follow.
  vi.stubEnv('TZ', 'America/New_York')
})

it('a task without a date has no place', () => {
  expect([convertToEvent(task({ scheduled: null })), convertToEvent(null)]).toEqual([null, null])
})

it('a new schedule moves the events of its task alone', () => {
  const events = [task(), task({ id: 't2' })].flatMap((one) => convertToEvent(one) ?? [])
  const same = { ...task(), scheduled: at(5, 12) }
  // The very same array has to come back when nothing moves, although the schedule is a Date here
  // and a number in the task. OrgCalendar compares event lists by identity, so a needless copy
  // would look like a new load.
  expect(updateEventSchedule(events, 't1', readSchedule(same))).toBe(events)
  const moved = updateEventSchedule(events, 't1', readSchedule({ ...same, scheduled: at(7, 12) }))
  expect(moved.map(({ start }) => start)).toEqual([at(7), at(5)])
})

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/**
 * Begins to load at once, on screen, for March 2018. The fake watch is a plain Subject: it replays
 * nothing, so a change counts only while loadCalendar is subscribed. Call close() at the end, or
 * the subscription outlives its test.
 */
function open(answer: () => PromiseLike<unknown>) {
  const changes$ = new Subject<unknown>()
  const requestWithAuth = vi.fn(answer)
  const observe = vi.fn(() => changes$)
  const services = {
    fetchUtils: { requestWithAuth },
    FirebaseUtil: { firebaseRef: vi.fn(() => ({ observe })) },
  } as unknown as CalendarServices
  const modes: CalendarStep['mode'][] = []
  const isOnScreen$ = new BehaviorSubject(true)
  const month = { orgId: 'o1', range: getDateRange(at(5)), isOnScreen$ }
  const loading = loadCalendar(services, month).subscribe(({ mode }) => modes.push(mode))
  const close = () => loading.unsubscribe()
  return { changes$, requestWithAuth, observe, isOnScreen$, modes, close }
}

it('one request serves a month, and another one a burst of changes, without a sign of it', async () => {
  const { changes$, requestWithAuth, modes, close } = open(async () => [task()])
  // The first value of a watch tells how things stand, not that they changed, so it costs no
  // second request.
  changes$.next('as it is')
  await vi.advanceTimersByTimeAsync(6000)
  expect(requestWithAuth).toHaveBeenCalledTimes(1)
  for (const change of [1, 2, 3]) changes$.next(change)
  await vi.advanceTimersByTimeAsync(6000)
  expect(requestWithAuth).toHaveBeenCalledTimes(2)
  // LOADING occurs only once: the reload after the burst replaces the events without covering
  // them.
  expect(modes).toEqual([ViewMode.LOADING, ViewMode.SUCCESS, ViewMode.SUCCESS])
  close()
})

it('it asks for nothing while it is hidden, and once for all that has changed when it shows again', async () => {
  const { changes$, requestWithAuth, isOnScreen$, modes, close } = open(async () => [task()])
  await vi.advanceTimersByTimeAsync(1000)
  // Hides the calendar, sends the changes six seconds apart and shows it again. Gives the number
  // of requests just before it shows and six seconds after.
  const comeBackAfter = async (changes: number) => {
    isOnScreen$.next(false)
    for (let change = 0; change < changes; change += 1) {
      changes$.next(change)
      await vi.advanceTimersByTimeAsync(6000)
    }
    const { length } = requestWithAuth.mock.calls
    isOnScreen$.next(true)
    await vi.advanceTimersByTimeAsync(6000)
    return [length, requestWithAuth.mock.calls.length]
  }
  changes$.next('as it is')
  expect([await comeBackAfter(0), await comeBackAfter(3)]).toEqual([
    [1, 1],
    [1, 2],
  ])
  expect(modes).toEqual([ViewMode.LOADING, ViewMode.SUCCESS, ViewMode.SUCCESS])
  // From here on requests fail. The change sent on screen makes the third request; the thirty
  // seconds out of sight add none, not even a retry, and coming back makes the fourth.
  requestWithAuth.mockRejectedValue({ statusCode: 503 })
  changes$.next('more')
  await vi.advanceTimersByTimeAsync(6000)
  expect(await comeBackAfter(5)).toEqual([3, 4])
  close()
})

it('a lost network is tried four times, a refusal once', async () => {
  const lost = open(() => Promise.reject(new TypeError('Failed to fetch')))
  await vi.advanceTimersByTimeAsync(7000)
  expect(lost.requestWithAuth).toHaveBeenCalledTimes(4)
  // A set, because only the kinds of mode matter here and not how often each is repeated.
  expect(new Set(lost.modes)).toEqual(new Set([ViewMode.LOADING, ViewMode.ENONET]))
  lost.close()
  const refused = open(() => Promise.reject({ statusCode: 401 }))
  await vi.advanceTimersByTimeAsync(7000)
  expect(refused.requestWithAuth).toHaveBeenCalledTimes(1)
  refused.close()
})

it('it loads by itself once an outage is over', async () => {
  const { requestWithAuth, modes, close } = open(() => Promise.reject({ statusCode: 503 }))
  await vi.advanceTimersByTimeAsync(1000)
  expect(modes).toEqual([ViewMode.LOADING, ViewMode.EOTHER])
  requestWithAuth.mockResolvedValue([task()])
  // Nobody asks for a retry here; the next attempt has to come within these ten seconds.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(modes.at(-1)).toBe(ViewMode.SUCCESS)
  close()
})

it('a watch that fails begins again, with all that it may have missed, and at last stays silent', async () => {
  const { changes$, observe, requestWithAuth, close } = open(async () => [])
  await vi.advanceTimersByTimeAsync(1000)
  // Replaced before the first watch breaks, because beginning again calls observe anew. Each later
  // watch then fails as soon as it is subscribed.
  observe.mockImplementation(() => throwError(() => new Error('No')) as never)
  changes$.error(new Error('Permission denied'))
  await vi.advanceTimersByTimeAsync(60_000)
  // The first watch and three more, with as many requests; a minute is long enough to show that no
  // fifth follows.
  expect([observe, requestWithAuth].map(({ mock }) => mock.calls.length)).toEqual([4, 4])
  close()
})

it.each([
  ['the first of a month', new Date(2027, 0, 1)],
  ['any day', new Date(2027, 0, 20, 15)],
])('the agenda leaves out no day before or after that of %s', (_name, date) => {
  // From 20 January the list runs to 7 February. PREV leads to 1 January and NEXT to 1 February,
  // which still lies within the list, so no day falls between the two.
  const { start, end } = Agenda.range(date)
  expect(Agenda.range(Agenda.navigate(date, 'PREV')).end >= start).toBe(true)
  expect(Agenda.navigate(date, 'PREV') < start).toBe(true)
  const next = Agenda.range(Agenda.navigate(date, 'NEXT'))
  expect(next.start > start && next.start <= end && next.end > end).toBe(true)
})
