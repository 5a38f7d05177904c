/*
 * Draws a task's assignment through its real accessors and view, opens its schedule, and checks
 * two helpers that format a date and a count of requirements. The drawing cases read the icon's
 * class, the text and the person's title from the page. The dialog case follows a press as far as
 * a mocked $modal. All cases run on the clock and the services that beforeEach sets anew.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { click, find, openPage, settle } from '~/core-components/test-components'
import { injector } from '~/domain/redux-utils'
import { getFileRequirementMetrics } from '~/projects/requirement-progress'
import { TaskDate } from '~/tasks/components/task-date'
import type { TaskRecord } from '~/tasks/task-record'
import { TaskAssignment, TaskAssignmentButton } from './task-assignment'

const { draw } = openPage()

/**
 * Months count from zero, so 2 is March: due is Mar 5 at 2:30 PM, done is Mar 4 at 4:20 PM, both
 * in local time.
 */
const due = new Date(2018, 2, 5, 14, 30).getTime()
const done = new Date(2018, 2, 4, 16, 20).getTime()
const ann = { id: 'ann', collection: 'personnel', name: 'Ann Lee' }
const ben = { id: 'ben', collection: 'personnel', name: 'Ben Roe' }
const task: Partial<TaskRecord> = { id: 't1', collection: 'tasks', scheduled: due, assignedTo: ann }
const texts = { byLabel: 'by', atLabel: 'at', notScheduledLabel: 'Not Scheduled' }

const $modal = { show: vi.fn() }
const $permissions = { getForTask: vi.fn() }

// The icon depends on the clock: at 9 AM the task is due in five and a half hours, which the first
// cases expect to be imminent. The reset also drops return values, so one test's answer does not
// reach the next.
beforeEach(() => {
  vi.setSystemTime(new Date(2018, 2, 5, 9))
  vi.resetAllMocks()
  // TaskAssignmentButton reads this same object when pressed, so setting it once serves both
  // components.
  TaskAssignment.dependencies = { $modal, $permissions } as never
  const $domain = { getDomain: () => ({ $get: async () => 'task t1' }) }
  injector({ get: (name: string) => (name === '$domain' ? $domain : Promise) } as never)
})

// The fields are spread last and override the base task. In the first approved case both dates are
// set: submittedOn is Mar 4 and approvedOn Mar 5, and Mar 4 with Ben Roe must win.
it.each([
  ['pending', { useTime: true }, 'orlin-imminent', 'Mar 5, 2018 by 2:30 PM', 'Ann Lee'],
  ['rejected', {}, 'orlin-imminent', 'Mar 5, 2018', 'Ann Lee'],
  ['pending', { scheduled: undefined }, 'orlin-unscheduled', 'Not Scheduled', 'Ann Lee'],
  [
    'approved',
    { submittedOn: done, submittedBy: ben, approvedOn: due },
    'orlin-schedule-complete',
    'Mar 4, 2018 at 4:20 PM',
    'Ben Roe',
  ],
  // Approved without having been submitted.
  [
    'approved',
    { approvedOn: done, approvedBy: ben },
    'orlin-schedule-complete',
    'Mar 4, 2018 at 4:20 PM',
    'Ben Roe',
  ],
  [
    'cancelled',
    { cancelledOn: done, cancelledBy: ben },
    'orlin-schedule-cancelled',
    'Mar 4, 2018 at 4:20 PM',
    'Ben Roe',
  ],
] as const)('a task %s with %o shows %s, %s and %s', async (status, fields, icon, date, name) => {
  await draw(<TaskAssignment model={{ ...task, status, ...fields }} {...texts} />)
  expect(find('.TaskAssignment__calendarIcon').className).toContain(icon)
  // The spans bring their own spaces around the label, so runs of white space are folded into one
  // before comparing.
  expect(find('.TaskAssignment__schedule').textContent?.replace(/\s+/g, ' ')).toBe(date)
  expect(find('.TaskAssignment__person').title).toBe(name)
})

it('opens one schedule, and not the card around it', async () => {
  const onCard = vi.fn()
  const permissions = { canEditSchedule: true }
  await draw(
    // biome-ignore lint/a11y: stands for a card
    <div onClick={onCard}>
      <TaskAssignment model={task} permissions={permissions} />
      <TaskAssignmentButton className="other" model={task} allowNav />
    </div>,
  )
  await click('.TaskAssignment')
  expect($permissions.getForTask).not.toHaveBeenCalled()
  // The permissions are held back until both presses are made; answering sooner would let the
  // second press open a dialog of its own.
  let answer = (_: object) => {}
  $permissions.getForTask.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve
    }),
  )
  await click('.other')
  await click('.other')
  await settle(() => answer({ permissions: {} }))
  // Three presses give two dialogs. The first passes on the permissions it was given, the second
  // those it had to ask for.
  expect($modal.show.mock.calls.map(([{ locals }]) => locals)).toEqual([
    { task: 'task t1', permissions, mode: 'local' },
    { task: 'task t1', permissions: {}, mode: 'foreign' },
  ])
  expect(onCard).not.toHaveBeenCalled()
})

// Zero counts as no date and gives the placeholder, even with useTime set.
it.each([
  [{ date: due }, 'Mar 5, 2018'],
  [{ date: new Date(due), useTime: true }, 'Mar 5, 2018 / 2:30 PM'],
  [{ date: 0, useTime: true }, 'none'],
])('the date %o reads %s', (props, text) =>
  expect(TaskDate({ ...props, placeholder: 'none' })).toBe(text),
)

// Cancelled requirements leave the total, and submitted and approved ones add up: 5 - 1 = 4 and 2
// + 1 = 3 give 3/4. With 2 of 2 cancelled nothing is left to count, hence the dash.
it.each([
  [{ reqCount: 5, reqCancelled: 1, reqSubmitted: 2, reqApproved: 1 }, '3/4'],
  [{ reqCount: 2, reqCancelled: 2 }, '-'],
  [{ reqCount: 5 }, '-'],
  [undefined, '-'],
])('of requirements %o it counts %s', (metrics, text) =>
  expect(getFileRequirementMetrics(metrics)).toBe(text),
)
