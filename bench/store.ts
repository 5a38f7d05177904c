/*
 * Times the app's list reducer without drawing anything. One figure sets its merge of changed
 * records against that of an entity adapter; the other filters a loaded list and turns it into an
 * array. Both start from a state made by load, and every run begins from that same state, so no
 * run builds on the result of another.
 */
import { createEntityAdapter } from '@reduxjs/toolkit'
import { NEVER } from 'rxjs'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import type { ReduxObservableListState } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { type Figure, timeInTurns } from './figure'

interface Task {
  id: string
  name: string
  description: string
  status: string
  ETag: string
  assignedTo: { id: string; name: string }
}

const buildTask = (index: number, version = 1): Task => ({
  id: `t${index}`,
  name: `Check anchor ${index}`,
  description: `Photo of anchor ${index} on the ${index % 2 ? 'north' : 'south'} side`,
  status: 'pending',
  ETag: `t${index}-v${version}`,
  assignedTo: { id: `u${index % 50}`, name: `Member ${index % 50}` },
})
const buildTasks = (length: number) => Array.from({ length }, (_, index) => buildTask(index))
const byId = (tasks: Task[]) => Object.fromEntries(tasks.map((task) => [task.id, task]))

const matches = applyAutoFilter(['name', 'description'], 1)

const { actions, options, reducers } = new ReduxList<Task>({
  baseApiUrl: '',
  prefix: '@@bench',
  getState: (state) => state as never,
  logger: console as never,
  hasParentId: false,
  listPath: 'tasks',
  syncNotifier: () => NEVER,
  useAutoFilter: true,
  isVisible: (task, { filter }) => matches(task, filter),
  // Sorts the array it is given in place and hands it back.
  applySortOptions: (tasks) => tasks.sort((a, b) => (a.name < b.name ? -1 : 1)),
})

/**
 * Sends both actions through the reducer in turn, so that the records arrive in a list that is
 * initialised.
 */
const load = (tasks: Task[]): ReduxObservableListState<Task> =>
  [actions.initList(), actions.loadSuccess({ list: byId(tasks) })].reduce(
    reducers.reducer,
    reducers.initialState,
  )

function compareMerge() {
  const tasks = buildTasks(10_000)
  // Takes every twentieth task from t0 to t9980 in a second version: t20 changes its ETag from
  // t20-v1 to t20-v2. All 500 exist already, so the merge replaces and adds none.
  const list = byId(Array.from({ length: 500 }, (_, index) => buildTask(index * 20, 2)))
  const state = load(tasks)
  const sync = { isFiltered: false, currentPage: 0, hasMore: false, total: tasks.length, list }
  const adapter = createEntityAdapter<Task>()
  const entities = adapter.setAll(adapter.getInitialState(), tasks)
  const [own = 0, compared = 0] = timeInTurns(
    () => reducers.reducer(state, actions.syncListSuccess(sync)),
    () => adapter.setMany(entities, list),
  )
  // A share and not a time: 2 ms against 4 ms gives 0.5, and above 1 the adapter is the faster
  // one.
  return own / compared
}

function timeKeystroke() {
  const state = load(buildTasks(5000))
  let filter = ''
  const [time = 0] = timeInTurns(() => {
    // Goes back and forth between two texts, so that no run repeats the filter of the run before.
    filter = filter === 'north 1' ? 'north' : 'north 1'
    const filtered = reducers.reducer(state, actions.applyFilter({ filter }))
    // The array is part of the time, because the rows are drawn from it and not from the state.
    return options.listToArray(options, filtered)
  })
  return time
}

export const storeFigures: Figure[] = [
  {
    name: 'Merging 500 changed records into 10,000, against an entity adapter',
    budget: 1,
    unit: 'times',
    measure: compareMerge,
  },
  {
    name: 'A filter keystroke on 5,000 rows, before they are drawn',
    budget: 50,
    unit: 'ms',
    measure: timeKeystroke,
  },
]
