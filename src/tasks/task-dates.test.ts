/*
 * Pins down the date rules of tasks: how the schedule status follows the clock, how a day without
 * a time is stored, which date a task shows for its status, and when a task may be renamed. The
 * clock is faked and the time zone fixed for each test, so that the local times in the tables mean
 * the same moments on every machine.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { getScheduleStatus, type ScheduledTask } from './schedule-status'
import { canEditChildProp, getTaskDate, getTaskUseTime, toStoredDate } from './task-dates'

beforeEach(() => {
  // Date strings without an offset are read as local time, so the expected UTC values hold only in
  // this zone. It also has the clock changes that the noon cases need.
  vi.stubEnv('TZ', 'Europe/London')
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

const at = (text: string) => new Date(text).getTime()
const statusAt = (now: string, task: ScheduledTask) => {
  // getScheduleStatus is given no time and goes by the system clock, so the clock must be set
  // first.
  vi.setSystemTime(at(now))
  return getScheduleStatus(task)
}

describe('where a task stands', () => {
  // Without a time a task is due at the end of its day, not at the hour in its date: noon on 3
  // March is over at 23:59:59.999, and imminent from that same moment on 2 March.
  it.each([
    ['a time', '2026-03-03T10:00', true, '2026-03-02T10:00:00.000', '2026-03-03T10:00:00.000'],
    ['a day', '2026-03-03T12:00', false, '2026-03-02T23:59:59.999', '2026-03-03T23:59:59.999'],
  ])('%s is imminent for 24 hours, and then over', (_what, date, useTime, imminent, due) => {
    // One millisecond before each bound still gives the earlier status, which shows that a bound
    // belongs to the status it opens.
    const justBefore = (text: string) => new Date(at(text) - 1).toISOString()
    for (const scheduled of [at(date), new Date(date)]) {
      const task = { scheduled, useTime, status: 'rejected' }
      expect(
        [justBefore(imminent), imminent, justBefore(due), due].map((now) => statusAt(now, task)),
      ).toEqual(['scheduled', 'imminent', 'imminent', 'past_due'])
    }
  })

  it.each([
    ['submitted', 'complete'],
    ['approved', 'complete'],
    ['cancelled', 'cancelled'],
    ['in_progress', 'past_due'],
  ])('a task that is %s and late counts as %s', (status, expected) => {
    expect(statusAt('2026-03-10T08:00', { status, scheduled: at('2026-03-03T12:00') })).toBe(
      expected,
    )
  })

  it('is not scheduled without a date', () => {
    const tasks = [null, {}, { scheduled: null, status: 'pending' }]
    expect(tasks.map(getScheduleStatus)).toEqual(Array(3).fill('not_scheduled'))
  })
})

describe('a day without a time', () => {
  // On the days of the clock change, noon is not twelve hours after midnight. On 29 March it is
  // 11:00 UTC, and adding eleven and a half hours to 00:30 would end at 13:00 on the clock.
  it.each([
    ['an ordinary day', '2026-03-05T18:00', '2026-03-05T12:00:00.000Z'],
    ['the day when the clocks go forward', '2026-03-29T00:30', '2026-03-29T11:00:00.000Z'],
    ['the day when they go back', '2026-10-25T23:30', '2026-10-25T12:00:00.000Z'],
  ])('is stored as its noon: %s', (_what, chosen, stored) => {
    const date = new Date(chosen)
    expect(toStoredDate(date, false).toISOString()).toBe(stored)
    // The date may be that of a task on the screen.
    expect(date).toEqual(new Date(chosen))
    // With a time the very same object comes back, not a copy.
    expect(toStoredDate(date, true)).toBe(date)
  })

  it('has no noon where there is no date', () => {
    expect([toStoredDate(null, false), toStoredDate(undefined, false)]).toEqual([null, undefined])
  })
})

// The day of submission wins over that of approval: with 2 and 3 an approved task shows 2, and 3
// only when it was never submitted.
it.each([
  ['submitted', { submittedOn: 2, approvedOn: 3 }, 2],
  ['approved', { submittedOn: 2, approvedOn: 3 }, 2],
  ['approved', { approvedOn: 3 }, 3],
  ['cancelled', { submittedOn: 2, cancelledOn: 4 }, 4],
])('a task that is %s shows when that was: %j', (status, dates, expected) => {
  const task = { status, scheduled: 1, useTime: false, ...dates }
  expect([getTaskDate(task), getTaskUseTime(task)]).toEqual([expected, true])
  // The old dates are still in the record, but the task is open again, so its schedule and its own
  // useTime count.
  const open = { ...task, status: 'has_rejection' }
  expect([getTaskDate(open), getTaskUseTime(open)]).toEqual([1, false])
})

it('lets nobody rename what comes from the template, but for that no link is no template', () => {
  const copy = { task: { id: 't1', collection: 'tasks' } }
  const models = [undefined, {}, { task: null }, { task: { id: null, collection: null } }, copy]
  expect(models.map(canEditChildProp)).toEqual([true, true, true, true, false])
})
