/*
 * Checks the filters that hide tasks by date range, schedule status, origin and person. These
 * functions return true when a task is to be hidden, so false in the tables means that it stays.
 * The date cases switch on every status and the status cases switch off the date range, so that
 * one condition alone decides each result.
 */
import { describe, expect, it } from 'vitest'
import { removeByUserAssignment, type UserFilter } from './remove-by-user-assignment'
import { removeByAssignmentStatus, removeByProjectLevelAssociation } from './task-filters'
import { TaskType } from './task-type'

const all = {
  complete: true,
  cancelled: true,
  past_due: true,
  imminent: true,
  scheduled: true,
  not_scheduled: true,
}
const anyTime = { useAfter: false, useBefore: false }

// Once a bound is in use, a task without a date is hidden, even if no bound has been filled in. A
// dated task passes a bound that is missing or null. The cancelled task has no schedule, so its
// cancelledOn of 7 is held against 5.
it.each([
  ['the bounds themselves', { scheduled: 5 }, { afterDate: 5, beforeDate: 5 }, false],
  ['too early', { scheduled: 4 }, { afterDate: new Date(5), beforeDate: 9 }, true],
  ['too late', { scheduled: new Date(10) }, { afterDate: 5, beforeDate: 9 }, true],
  ['no date', { status: 'pending' }, { afterDate: 5, beforeDate: 9 }, true],
  ['no date, and no bounds yet', {}, {}, true],
  ['any date, and no bounds yet', { scheduled: 5 }, { afterDate: null }, false],
  ['called off in time', { status: 'cancelled', cancelledOn: 7 }, { afterDate: 5 }, false],
])('a date range removes tasks outside of it: %s', (_what, task, bounds, isRemoved) => {
  const dateRange = { useAfter: true, useBefore: true, ...bounds }
  expect(removeByAssignmentStatus(task, { calStat: all, dateRange })).toBe(isRemoved)
  expect(removeByAssignmentStatus(task, { calStat: all, dateRange: anyTime })).toBe(false)
})

it('keeps a called-off task by that alone, whichever name the choice has', () => {
  // The date is long past, yet the task counts as cancelled and not as past_due, so that one
  // choice is enough to keep it.
  const task = { status: 'cancelled', scheduled: 1 }
  const choice = { cancelled: true }
  expect(removeByAssignmentStatus(task, { calStat: choice, dateRange: anyTime })).toBe(false)
  expect(removeByAssignmentStatus(task, { scheduleStatus: choice, dateRange: anyTime })).toBe(false)
  // A task without a date is not_scheduled. The choice does not mention that status, and what is
  // not mentioned is hidden.
  expect(removeByAssignmentStatus({}, { calStat: choice, dateRange: anyTime })).toBe(true)
})

it('tells an asset’s own tasks from those of the template', () => {
  const copy = { task: { id: 't1', collection: 'tasks' } }
  const onlyOwn = { tasks: { project: false, asset: true } }
  // Each pair is first the copy from the template, then the asset's own task. The same options
  // hide nothing in a project's list, because origin counts for assets only.
  const test = (taskType: TaskType) =>
    [copy, { task: null }].map((task) => removeByProjectLevelAssociation(task, onlyOwn, taskType))
  expect([test(TaskType.ASSET), test(TaskType.PROJECT)]).toEqual([
    [true, false],
    [false, false],
  ])
})

describe('a filter by person', () => {
  const person = (id: string) => ({ id, collection: 'personnel' })
  const tasks = {
    mine: { assignedTo: person('me') },
    ours: { assignedTo: { id: 'crew', collection: 'teams' } },
    planned: { assignedTo: person('ann'), scheduledBy: person('me') },
    theirs: { assignedTo: person('ann') },
    open: {},
  }
  const own = { people: ['me', 'user'], teams: ['crew'] }

  // A choice for the user or the team narrows the list even while assignedToAny and assignedToNone
  // are on: the fourth row leaves only 'mine'. Two such choices add up, as 'mine' and 'ours' show.
  // 'planned' is found by scheduledBy, although it is assigned to somebody else.
  it.each<[UserFilter['user'], string[]]>([
    [{ assignedToAny: true, assignedToNone: true }, Object.keys(tasks)],
    [{ assignedToAny: false, assignedToNone: true }, ['open']],
    [{ assignedToAny: false, assignedToNone: false }, []],
    [{ assignedToAny: true, assignedToNone: true, assignedToUser: true }, ['mine']],
    [{ assignedToUser: true, assignedToTeam: true }, ['mine', 'ours']],
    [{ assignedByUser: true, assignedToUser: false }, ['planned']],
  ])('%j shows %j', (user, shown) => {
    // Object.entries keeps the order in which the tasks were written, so the names can be compared
    // as a plain list.
    const found = Object.entries(tasks).filter(
      ([, task]) => !removeByUserAssignment(task, { user, own }),
    )
    expect(found.map(([name]) => name)).toEqual(shown)
  })

  it('hides nothing when it is incomplete', () => {
    // Options without user and own must neither throw nor hide; the cast lets them past the type.
    expect(removeByUserAssignment(tasks.theirs, {} as never)).toBe(false)
  })
})
