/*
 * Checks the rules behind a task's requirement list: grouping, sorting, filtering, the bodies for
 * new requirements and the moments at which the list is asked for again. Most cases call plain
 * functions with small records. The last one runs on fake timers and feeds upload counts in by
 * hand.
 */
import { NEVER, noop, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { injector } from '~/domain/sync-notifiers'
import type { RequirementRecord } from '~/requirements/requirement-record'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import { TaskType } from '~/tasks/task-type'
import { buildFileRequirement, buildFormRequirement } from './new-requirement'
import { buildIsVisible, defaultFilterOptions } from './requirement-list'
import {
  applySortOptions,
  groupByType,
  SUB_HEADER_FILES,
  SUB_HEADER_FORMS,
} from './requirement-order'
import { buildSyncNotifier } from './sync-notifiers'

/**
 * The name defaults to the id, so sorted results can be read as a list of ids.
 */
const requirement = (id: string, more: Partial<RequirementRecord> = {}): RequirementRecord => ({
  id,
  name: id,
  collection: 'file-requirements',
  ...more,
})

describe('what a task asks for', () => {
  it('stands in two groups where there are both', () => {
    const [file, form] = [
      requirement('a'),
      requirement('b', { collection: 'asset-form-requirements' }),
    ]
    const idsOf = (list: RequirementRecord[]) => groupByType(list).map(({ id }) => id)
    // Forms stand before files whatever the order of the input, and each group gets a header that
    // is itself a list entry.
    expect(idsOf([file, form])).toEqual([SUB_HEADER_FORMS, 'b', SUB_HEADER_FILES, 'a'])
    // A record of an unrelated collection is dropped. That leaves one group, and a single group
    // gets no header.
    expect(idsOf([file, requirement('x', { collection: 'tasks' })])).toEqual(['a'])
    expect(idsOf([])).toEqual([])
  })

  it('is sorted as people count, or by its date', () => {
    const list = [
      requirement('Mast 10', { lastUpdated: 1 }),
      requirement('mast 2', { lastUpdated: 3 }),
      requirement('Roof', { lastUpdated: 2 }),
    ]
    // Sorts a copy, so that no call can disturb the order that the next one starts from.
    const sort = (options: Partial<ReduxListSortOptions>) =>
      applySortOptions([...list], { currentMethod: 'ascending', property: 'name', ...options }).map(
        ({ id }) => id,
      )
    // Numbers inside names count as numbers, so 2 comes before 10 where plain text order would put
    // '10' first. The capital in 'Mast' makes no difference.
    expect(sort({})).toEqual(['mast 2', 'Mast 10', 'Roof'])
    // The dates are 3, 2 and 1 in this order, newest first.
    expect(sort({ currentMethod: 'descending', property: 'date' })).toEqual([
      'mast 2',
      'Roof',
      'Mast 10',
    ])
  })

  // Each word of the filter may match in another field: 'pump' is in the name and 'north' in the
  // description. Without the description the second word finds nothing. The status hides a
  // project's requirement but not a template's, while one that is being deleted is hidden even
  // there.
  it.each<[TaskType, Partial<RequirementRecord> & { isDeleting?: boolean }, string, boolean]>([
    [TaskType.PROJECT, { name: 'Pump house', description: 'North side' }, 'pump north', true],
    [TaskType.PROJECT, { name: 'Pump house' }, 'pump north', false],
    [TaskType.PROJECT, { status: 'cancelled' }, '', false],
    [TaskType.TEMPLATE, { status: 'cancelled' }, '', true],
    [TaskType.TEMPLATE, { isDeleting: true }, '', false],
  ])('shows by words and status: %s %j', (taskType, more, filter, isShown) => {
    // Starts from the defaults and switches off a single status, so only cancelled requirements
    // can be hidden by it.
    const filterOptions = { status: { ...defaultFilterOptions.status, cancelled: false } }
    const isVisible = buildIsVisible(taskType)
    expect(isVisible(requirement('x', more), { filter, filterOptions })).toBe(isShown)
  })
})

describe('a new requirement', () => {
  // Holds an assetTaskId for all cases, to show that only the body for an asset passes it on.
  const place = { projectId: 'p', taskId: 't', assetTaskId: 'at' }
  it('says how many files it wants even if nobody touched that', () => {
    const model = { minimumFileCount: 0, maximumFileCount: 1, countIsEnforced: false }
    const build = buildFileRequirement(TaskType.ASSET)
    // The maximum of null gives way to the model's 1, and the untouched minimum of 0 is sent as
    // well, though it is falsy.
    expect(build({ name: 'Roof', maximumFileCount: null }, { ...place, model })).toEqual({
      name: 'Roof',
      taskId: 't',
      projectId: 'p',
      assetTaskId: 'at',
      ...model,
    })
  })
  it('names its form by id alone', () => {
    const build = buildFormRequirement(TaskType.TEMPLATE)
    const form = { id: 'f', collection: 'forms', title: 'Check' }
    const templateOptions = { addToExisting: true }
    expect(build({ form }, place)).toEqual({
      taskId: 't',
      projectId: 'p',
      formId: 'f',
      templateOptions,
    })
    // Neither the changes nor the place has a form here, so the id is an explicit null instead of
    // being absent.
    expect(build({ name: 'x' }, place).formId).toBeNull()
  })
})

describe('the list is asked for again', () => {
  // The waits run to minutes, so the clock is moved by hand; the real one is put back after each
  // test.
  beforeEach(() => {
    vi.useFakeTimers()
  })
  afterEach(() => {
    vi.useRealTimers()
  })

  it('after uploads that ended, once for all of a while, and then for some minutes', () => {
    // The sync source never emits, so whatever is heard below comes from the uploads alone.
    injector({ get: () => ({ firebaseRef: () => ({ observe: () => NEVER }) }) } as never)
    const size$ = new Subject<number>()
    const dependencies = { PersistentUploaderService: { size$: () => size$ } }
    const notify = buildSyncNotifier('tasks', 'requirements', TaskType.PROJECT)
    const heard = vi.fn()
    const following = notify('t1', {} as never, dependencies as never, noop).subscribe(heard)
    // The count rises to 3 and then falls three times. Those three ended uploads must lead to one
    // request, not three.
    for (const size of [0, 3, 2, 1, 0]) size$.next(size)
    // Nothing may happen after 9 seconds; the tenth brings the first call.
    vi.advanceTimersByTime(9_000)
    expect(heard).not.toHaveBeenCalled()
    vi.advanceTimersByTime(1_000)
    expect(heard).toHaveBeenCalledTimes(1)
    vi.advanceTimersByTime(400_000)
    // Ten more calls follow within the next 400 seconds, which makes eleven in all.
    expect(heard).toHaveBeenCalledTimes(11)
    following.unsubscribe()
  })
})
