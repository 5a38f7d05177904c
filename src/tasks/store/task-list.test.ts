/*
 * Checks order, filtering, deletion and folding of the task lists through their real reducers and
 * options. Most tests start from one loaded project list, apply actions to it and compare the ids
 * that are shown. Since each step returns a new state, the tests can share that list.
 */
import { describe, expect, it } from 'vitest'
import { MILESTONE_COLLECTION } from '~/milestones/names'
import type { TaskListEntry } from '~/tasks/task-list-entry'
import { assetTaskList, projectTaskList, templateTaskList } from './lists'
import { updateMilestoneIdFilter } from './milestone-folding'
import type { TaskFilter } from './task-filter'

const { actions, options, reducers } = projectTaskList
/**
 * The parent that the list is started for; an action has to name it to have an effect.
 */
const meta = { parentId: 'p1' }

const milestone = (id: string, name = id): TaskListEntry => ({
  id,
  name,
  collection: MILESTONE_COLLECTION,
})
/**
 * Without a milestone id the task gets no milestone key at all.
 */
const task = (id: string, milestoneId?: string, more: object = {}): TaskListEntry => ({
  id,
  name: id,
  collection: 'tasks',
  ...(milestoneId && { milestone: { id: milestoneId, collection: MILESTONE_COLLECTION } }),
  ...more,
})

/**
 * Starts the list for its parent first, then adds the entries by id and ends the only page. Of two
 * entries with the same id the later one would stay.
 */
const load = (...entries: TaskListEntry[]) =>
  [
    actions.initList(meta),
    actions.loadSuccess({ list: Object.fromEntries(entries.map((one) => [one.id, one])) }, meta),
    actions.loadPageSuccess({ hasMore: false, currentPage: 0, total: entries.length }, meta),
  ].reduce(reducers.reducer, reducers.initialState)

type State = ReturnType<typeof load>

/**
 * The ids in the order on the screen, after filtering.
 */
const shown = (state: State) => options.listToArray(options, state).map(({ id }) => id)
/**
 * Options that are not named, and the text unless one is given, stay as the state has them.
 */
const filter = (state: State, changes: Partial<TaskFilter>, text = state.filter) =>
  reducers.reducer(
    state,
    actions.applyFilter(
      { filter: text, filterOptions: { ...(state.filterOptions as TaskFilter), ...changes } },
      meta,
    ),
  )
/**
 * Toggles from what the state holds now, so folding the same id twice opens it again.
 */
const fold = (state: State, id: string) =>
  filter(state, updateMilestoneIdFilter(id, { filterOptions: state.filterOptions as TaskFilter }))
/**
 * Reads the flag on the entries themselves, in the order of the list and not of the screen.
 */
const foldedIn = ({ list }: State) =>
  Object.values(list).flatMap((entry) =>
    'isCollapsed' in entry && entry.isCollapsed ? entry.id : [],
  )

/**
 * Loaded out of order on purpose of the checks below: ids differ from names, and "early" points to
 * a milestone that is not in the list.
 */
const all = load(
  task('Task 10', 'a'),
  task('task 2', 'a', { description: 'valve' }),
  milestone('misc', 'placeholder'),
  milestone('z', 'Roof'),
  task('lone'),
  task('early', 'not yet here'),
  milestone('a', 'Attic'),
)

describe('a list of tasks', () => {
  it('has each task under its milestone by name, and those without one last', () => {
    // Case is ignored and numbers count as numbers, so "task 2" precedes "Task 10". The
    // placeholder stands last, although its name would come before "Roof". "early" is left out as
    // its milestone is missing.
    expect(shown(all)).toEqual(['a', 'task 2', 'Task 10', 'z', 'misc', 'lone'])
    // Tasks without a milestone show only once the placeholder milestone is in the list.
    expect(shown(load(milestone('a'), task('lone')))).toEqual(['a'])
  })

  it('hides a milestone that is being deleted with its tasks, until that fails', () => {
    // The milestone disappears at once with its two tasks; the error action below brings all three
    // back.
    const deleting = reducers.reducer(all, actions.deleteItem({ id: 'a' }, meta))
    expect(shown(deleting)).toEqual(['z', 'misc', 'lone'])
    const failure = { id: 'a', err: {}, mode: 'error' as const }
    expect(shown(reducers.reducer(deleting, actions.deleteItemError(failure, meta)))).toEqual(
      shown(all),
    )
  })

  // "TASK" is found in the name and "valve" in the description, whatever the case and spacing. The
  // tasks have neither assignee nor status, so the other two rows leave none.
  it.each<[string, Partial<TaskFilter>, string, string[]]>([
    ['words anywhere in name and description', {}, ' TASK  valve', ['task 2']],
    ['no assignee wanted', { user: { assignedToAny: true, assignedToNone: false } }, '', []],
    ['another status', { status: { approved: true } }, '', []],
  ])('keeps the milestones whatever is filtered: %s', (_what, changes, text, tasks) => {
    const ids = shown(filter(all, changes, text))
    expect(ids.filter((id) => !['a', 'z', 'misc'].includes(id))).toEqual(tasks)
    // The three milestones must still be there, which the line before cannot tell as it takes them
    // out.
    expect(ids).toHaveLength(tasks.length + 3)
  })

  it('deletes milestones and tasks where they belong', () => {
    // The path follows the collection of the entry, not the list it is in: a milestone in the
    // asset list still goes to milestones/x.
    const pathOf = ({ options }: typeof projectTaskList, collection: string) =>
      options.deleteItemPath?.('x', { id: 'x', collection })
    expect([
      pathOf(projectTaskList, 'milestones'),
      pathOf(projectTaskList, 'tasks'),
      pathOf(assetTaskList, 'asset-tasks'),
      pathOf(assetTaskList, 'milestones'),
    ]).toEqual(['milestones/x', 'tasks/x', 'asset-tasks/x', 'milestones/x'])
  })
})

describe('folding', () => {
  it('works for one milestone, for all, and for all but some', () => {
    // Goes through each kind of toggle: the first "all" discards the entry for "a", the second "a"
    // removes its exception, and the second "all" opens everything.
    const steps = ['a', 'all', 'a', 'a', 'all', 'misc', 'misc']
    const seen: unknown[] = []
    let state = all
    for (const id of steps) {
      state = fold(state, id)
      seen.push([state.filterOptions?.milestone.id, foldedIn(state)])
    }
    expect(seen).toEqual([
      [{ a: true }, ['a']],
      [{ all: true }, ['misc', 'z', 'a']],
      [{ all: true, a: false }, ['misc', 'z']],
      [{ all: true }, ['misc', 'z', 'a']],
      [{}, []],
      [{ misc: true }, ['misc']],
      [{}, []],
    ])
    expect(shown(state)).toEqual(shown(all))
  })

  it('hides the tasks of the milestone, also while a text is searched', () => {
    const searched = filter(all, {}, 'task')
    // The milestone itself stays to be opened again. "lone" is missing because of the text, not
    // the folding.
    expect(shown(fold(searched, 'a'))).toEqual(['a', 'z', 'misc'])
    expect(shown(fold(fold(searched, 'a'), 'a'))).toEqual(shown(searched))
  })

  it('applies to milestones that come later, and leaves those that it does not change', () => {
    const folded = fold(all, 'all')
    const list = { new: milestone('new') }
    const synced = reducers.reducer(folded, actions.loadSuccess({ list }, meta))
    expect(foldedIn(synced)).toContain('new')
    // The same object, not an equal one: an entry whose folding stays as it was is not copied.
    expect(synced.list.a).toBe(folded.list.a)
    // The flag went onto a copy, so the loaded data is unchanged.
    expect(list.new).toEqual(milestone('new'))
  })

  it('is nothing to a list of another parent', () => {
    // Sent without meta, so it names no parent, and the very same state has to come back.
    const other = actions.applyFilter({ filterOptions: { milestone: { id: { all: true } } } })
    expect(reducers.reducer(all, other)).toBe(all)
  })

  it('is all that the template’s tasks are filtered by, beside words', () => {
    // These hide the project list's options and reducers of the same names from the top.
    const { options, reducers } = templateTaskList
    expect(reducers.initialState.filterOptions).toEqual({ milestone: { id: {} } })
    const filterData = { filter: '', filterOptions: { milestone: { id: { a: true } } } } as never
    // Task 2 has no milestone, so it belongs to the placeholder, which is not folded here.
    expect([task('1', 'a'), task('2')].map((one) => options.isVisible(one, filterData))).toEqual([
      false,
      true,
    ])
  })
})
