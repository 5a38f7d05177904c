/*
 * Runs supplyTasks without drawing anything, on a small state that holds one project and one real
 * list slice. Every dispatched action goes through the list's reducer and out again as a new
 * state, so a handler's effect returns to the supplied props as it would in the app. Faked timers
 * let the tests step through the pause before going back.
 */
import { BehaviorSubject, NEVER, startWith } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { animatedStateGo } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { projectCtrlConfig } from '~/app/navigation/task-ctrl-config'
import type { ReduxAction } from '~/state/action'
import { projectTaskList } from '~/tasks/store/lists'
import { supplyTasks, type TasksSupply } from './tasks-supply'

const { actions, reducers } = projectTaskList

/** The page of project p1's tasks, with its list in a store of its own. */
function openPage() {
  const reduce = reducers.reducer
  let tasks = reduce(undefined, actions.initList({ parentId: 'p1', filter: 'mast' }))
  const project = {
    id: 'p1',
    init: true,
    item: { id: 'p1', name: 'Mast repair' } as object | undefined,
  }
  const stateOf = () => ({
    model: { observables: { project, organization: {}, assetProject: {} } },
    tasks: { projectTaskList: tasks },
  })
  const state$ = new BehaviorSubject(stateOf())
  const pages: unknown[] = []
  // Notes the target of a navigation, then reduces and emits, so that whoever reads the page after
  // a press sees the new state.
  const dispatch = (action: ReduxAction) => {
    if (action.type === animatedStateGo.TYPE)
      pages.push((action.payload as { state: string }).state)
    tasks = reduce(tasks, action)
    state$.next(stateOf())
  }
  let page!: TasksSupply
  // The props come once and their stream stays open, so the page goes on being supplied until the
  // test ends.
  supplyTasks(projectCtrlConfig)(
    state$ as never,
    dispatch as never,
  )(NEVER.pipe(startWith({}))).subscribe((supplied) => {
    page = supplied
  })
  const lose = () => {
    Object.assign(project, { item: undefined })
    state$.next(stateOf())
  }
  // Read page anew after each press, since every emission replaces the supplied object.
  return { pages, lose, page: () => page, filterData: () => tasks }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('goes back once after a burst, by what was there at its last press', () => {
  const { page, pages, lose } = openPage()
  page().onGoBack()
  page().onGoBack()
  // The project is lost after the second press but within the pause. That press has already taken
  // its level along, so it still leads to the projects; only the third press finds no project.
  lose()
  vi.advanceTimersByTime(299)
  expect(pages).toEqual([])
  vi.advanceTimersByTime(1)
  expect(pages).toEqual([navStates.projectsList])
  page().onGoBack()
  vi.advanceTimersByTime(300)
  expect(pages).toEqual([navStates.projectsList, navStates.orgsList])
})

it('folds milestones and keeps what is searched', () => {
  const { page, filterData } = openPage()
  page().onClickVisibilityToggleAllButton()
  expect(page().isVisibilityAllCollapsed).toBe(true)
  // With all folded, toggling m1 stores false for it alone, as an exception to all.
  page().onClickVisibilityButton(null, { id: 'm1' })
  expect(filterData()).toMatchObject({
    filter: 'mast',
    filterOptions: { milestone: { id: { all: true, m1: false } } },
  })
})
