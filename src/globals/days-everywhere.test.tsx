/*
 * Checks that a day without a time stays the same calendar day wherever it is saved and seen.
 * Dates are stored in one time zone and then read in another through screens, feed, calendar, plan
 * files and reports. The later tests cover what rests on this: grouping by month, finding changes
 * to a schedule, work already submitted, and new answers.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { afterEach, expect, it, vi } from 'vitest'
import { readParameters } from '~/activity-feed/entry-parameters'
import { convertToEvent } from '~/calendar/calendar-events'
import { groupByMonth } from '~/core-components/lists/month-list'
import { CsvImportService } from '~/core-utilities/csv-import'
import { formatAs } from '~/core-utilities/dates'
import { newAnswer } from '~/forms/fields/new-answer'
import type { PinRecord } from '~/priorities/pin-record'
import { applySortOptions, getShownPinDate } from '~/priorities/store/pin-dates'
import { writePlan } from '~/projects/screens/plans/write-plan'
import { TaskAssignmentView } from '~/tasks/components/assignment/task-assignment-view'
import { TaskDate } from '~/tasks/components/task-date'
import { findScheduleChanges } from '~/tasks/domain/schedule-changes'
import { getShownTaskDate, toStoredDate } from '~/tasks/task-dates'
import { removeByAssignmentStatus } from '~/tasks/task-filters'
import { buildMessageParams } from '~/todo-messages/message-texts'
import { writeDay } from '../../services/features/shared/report-dates'

const ZONES = [
  'America/Los_Angeles',
  'Europe/Berlin',
  'Asia/Kolkata',
  'Australia/Lord_Howe',
  'Pacific/Auckland',
]

afterEach(() => vi.unstubAllEnvs())

/**
 * The zone stays set after the return, so a promise from here has to be awaited before the next
 * call changes it. Only afterEach takes it back.
 */
function from<Result>(zone: string, see: () => Result) {
  vi.stubEnv('TZ', zone)
  return see()
}

/**
 * Months count from 1 here, unlike in Date. On the days when clocks change a day is not 24 hours
 * long, so adding or cutting fixed hours would show up as a wrong day.
 */
const DAYS = [
  ['the end of a year', 2027, 12, 31],
  ['the beginning of a month', 2027, 3, 1],
  ['a leap day', 2028, 2, 29],
  ['summer time begins in Los Angeles', 2027, 3, 14],
  ['and ends', 2027, 11, 7],
  ['summer time begins in Berlin', 2027, 3, 28],
  ['and ends', 2027, 10, 31],
  ['summer time ends on Lord Howe and in Auckland', 2027, 4, 4],
  ['begins in Auckland', 2027, 9, 26],
  ['and on Lord Howe', 2027, 10, 3],
] as const

/**
 * Lets these statuses through, so that the date range decides whether the task is found.
 */
const ALL = { scheduled: true, imminent: true, past_due: true }

/** What the screens and files of a member show of a task that is due on a day. */
async function look(scheduled: number, zone: string) {
  const task = {
    id: 't1',
    collection: 'tasks',
    name: 'Weld',
    status: 'pending',
    scheduled,
  } as const
  const pin = { id: 'p1', target: task } as unknown as PinRecord
  const held = { date: scheduled, time: false }
  const { values } = await readParameters({ data: { held } } as never, { translate: String })
  const { start, end } = convertToEvent(task) ?? {}
  // Skips the first line of the plan; the first cell of the next one is the date, which is read
  // back below as an import would read it.
  const [, planned = ''] = (
    await writePlan([{ task_scheduled: scheduled, task_use_time: false }], [])
  ).split('\r\n')
  // The range runs from the first to the last millisecond of the shown day in the viewer's zone.
  // setHours changes its date, hence a copy for either end.
  const shown = new Date(getShownTaskDate(task) ?? 0)
  const range = {
    useAfter: true,
    useBefore: true,
    afterDate: new Date(new Date(shown).setHours(0, 0, 0, 0)),
    beforeDate: new Date(new Date(shown).setHours(23, 59, 59, 999)),
  }
  // Each entry goes its own way from the stored number to a day. Only the report is told the zone;
  // the others take it from the environment.
  return {
    task: renderToStaticMarkup(<TaskDate date={scheduled} useTime={false} />),
    row: /date">(.*?)</.exec(renderToStaticMarkup(<TaskAssignmentView date={scheduled} />))?.[1],
    pin: formatAs.day(getShownPinDate(pin) ?? 0),
    feed: values.held,
    message: Object(buildMessageParams({ held }, { text: String }, {} as never)).held,
    calendar: start && formatAs.day(start),
    wholeDay: [start, end].map((date) => date?.getHours()),
    file: formatAs.day(Number(CsvImportService.parseDate(planned.split(',')[0]))),
    report: writeDay(scheduled, 'MM/dd/yyyy', zone),
    isFound: !removeByAssignmentStatus(task, { calStat: ALL, dateRange: range }),
  }
}

it.each(DAYS)('a day is the same for all who see it: %s', async (_what, year, month, day) => {
  // Made and written in the same zone, so the text does not depend on which one that is.
  const text = formatAs.day(new Date(year, month - 1, day))
  const places = ['task', 'row', 'pin', 'feed', 'message', 'calendar', 'file']
  const expected = {
    ...Object.fromEntries(places.map((place) => [place, text])),
    wholeDay: [0, 0],
    report: [month, day, year].map((part) => String(part).padStart(2, '0')).join('/'),
    isFound: true,
  }
  // Five savers, two times of day and five viewers make 50 looks for each day. Five minutes past
  // midnight and five before it show that the hour of saving leaves no trace.
  for (const saver of ZONES)
    for (const [hour, minute] of [
      [0, 5],
      [23, 55],
    ]) {
      const stored = from(saver, () =>
        toStoredDate(new Date(year, month - 1, day, hour, minute), false).getTime(),
      )
      for (const viewer of ZONES)
        expect(await from(viewer, () => look(stored, viewer)), `${saver}, ${viewer}`).toEqual(
          expected,
        )
    }
})

/**
 * Noon of a day in the given zone, as a planned day is stored. Months count from 0 here: 2027, 2,
 * 31 is 31 March.
 */
const planned = (zone: string, ...day: [number, number, number]) =>
  from(zone, () => new Date(...day, 12).getTime())

it('the home has each day among those of its month', () => {
  const [east, west] = [ZONES[4] as string, ZONES[0] as string]
  const pin = (id: string, scheduled: number, useTime = false) =>
    ({ id, target: { collection: 'tasks', status: 'pending', scheduled, useTime } }) as PinRecord
  // Noon of 31 March in Los Angeles is already 8:00 on 1 April in Auckland, an hour after the pin
  // with a time. By the bare moments it would stand in April and behind that pin.
  const pins = [
    pin(
      '1 April, 7:00',
      from(east, () => new Date(2027, 3, 1, 7).getTime()),
      true,
    ),
    pin('31 March', planned(west, 2027, 2, 31)),
    pin('1 April', planned(west, 2027, 3, 1)),
    pin('30 March', planned(east, 2027, 2, 30)),
  ]
  const rows = from(east, () => groupByMonth<PinRecord>(getShownPinDate)(applySortOptions(pins)))
  const march = from(east, () => new Date(2027, 2, 1).getTime())
  const april = from(east, () => new Date(2027, 3, 1).getTime())
  // A row with a date is the head of a month; the others are pins.
  expect(rows.map((row) => ('date' in row ? row.date : row.id))).toEqual([
    ...[march, '30 March', '31 March'],
    ...[april, '1 April, 7:00', '1 April'],
  ])
})

it('who plans something else of a far task leaves its day alone, unless its time is to count', () => {
  // In Auckland this moment is 8:00 on 21 March, yet the day shown has to be the 20th.
  const scheduled = new Date(planned('America/Los_Angeles', 2027, 2, 20))
  const task = { scheduled, useTime: false, assignedTo: null }
  from('Pacific/Auckland', () => {
    const shown = getShownTaskDate(task) as Date
    expect(shown).toEqual(new Date(2027, 2, 20, 12))
    const change = (part: object) =>
      findScheduleChanges(task, { scheduled: shown, useTime: false, ...part })
    // The shown noon in Auckland lies 20 hours before the stored moment. That difference alone is
    // no change, or saving another field would move the day for everybody.
    expect(change({})).toEqual({})
    // Once the time counts, the moment itself matters, so the shown one is stored along with the
    // flag.
    expect(change({ useTime: true })).toEqual({ scheduled: shown.getTime(), useTime: true })
    const next = new Date(2027, 2, 21, 12)
    expect(change({ scheduled: next })).toEqual({ scheduled: next.getTime() })
  })
})

it.each(ZONES)('work that was done stands where the clock stood, in %s', (zone) => {
  from(zone, () => {
    // Ten minutes before midnight, so a shift to another zone or to noon would be noticed. The
    // submission outweighs the schedule, and its exact moment is kept although useTime is false.
    const submittedOn = new Date(2027, 2, 20, 23, 50).getTime()
    const task = { status: 'submitted', submittedOn, scheduled: 0, useTime: false } as const
    expect(getShownTaskDate(task)).toBe(submittedOn)
    const event = convertToEvent({ id: 't1', collection: 'tasks', name: 'Weld', ...task })
    // The calendar shows it as a whole day, from the midnight before.
    expect(event?.start).toEqual(new Date(2027, 2, 20))
  })
})

it.each(ZONES)('an answer that is a day is its noon, in %s', (zone) => {
  // The clock is set within the zone, which then stays set for the answers made below.
  vi.useFakeTimers({ now: from(zone, () => new Date(2027, 2, 5, 23, 40)) })
  const ask = (includeTime: boolean) =>
    newAnswer({ type: 'date', options: { includeDate: true, includeTime } } as never).result
  // Without a time the answer is noon of the current day; with one it is the current moment.
  expect([ask(false), ask(true)]).toEqual([
    { value: new Date(2027, 2, 5, 12) },
    { value: new Date(2027, 2, 5, 23, 40) },
  ])
  // afterEach resets only the zone, so the clock is given back here.
  vi.useRealTimers()
})
