import { createRoot } from 'react-dom/client'
import { combineReducers, legacy_createStore as createStore, type Reducer } from 'redux'
import { model } from '~/app/model/reducers'
import { FilterInput } from '~/core-components/searching/search-box'
import { MILESTONE_COLLECTION } from '~/milestones/names'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { RootState } from '~/state/root-state'
import { buildState$ } from '~/state/store/store-service'
import { StatelessStatusSelectorComponent } from '~/tasks/components/status/status-selector'
import { TaskList } from '~/tasks/components/task-list'
import type { MilestoneHandler } from '~/tasks/components/task-list/milestone-item'
import { projectTaskListOptions } from '~/tasks/components/task-list-options'
import { TASK_COLLECTION } from '~/tasks/names'
import { tasksSlice } from '~/tasks/store'
import { projectTaskList } from '~/tasks/store/lists'
import { updateMilestoneIdFilter } from '~/tasks/store/milestone-folding'
import { getProjectTasks } from '~/tasks/store/selectors'
import type { TaskListEntry } from '~/tasks/task-list-entry'
import { TASK_STATUSES } from '~/tasks/task-status'
import { TaskType } from '~/tasks/task-type'
import '../../src/app/styles/index.css'
import { whenDrawn } from '../drawn-rows'
import { showKeys } from '../show-keys'

/** A project with 5,000 tasks under a hundred milestones, which the device holds. */

const PROJECT = 'p'
const at = { parentId: PROJECT }
const ALL = { hasMore: false, currentPage: 50, total: 5100 }

const milestones = Array.from(
  { length: 100 },
  (_, index): TaskListEntry => ({
    id: `m${index}`,
    collection: MILESTONE_COLLECTION,
    name: `Span ${index}`,
    metrics: { taskCount: 50 },
  }),
)
const pending = Array.from(
  { length: 5000 },
  (_, index): TaskListEntry => ({
    id: `t${index}`,
    collection: TASK_COLLECTION,
    name: `Check anchor ${index}`,
    description: `Photo of the anchor on the ${index % 2 ? 'north' : 'south'} side`,
    status: TASK_STATUSES[index % TASK_STATUSES.length],
    scheduled: Date.now() + index * 60_000,
    milestone: { id: `m${index % 100}`, collection: MILESTONE_COLLECTION },
  }),
)
const entries = Object.fromEntries([...milestones, ...pending].map((entry) => [entry.id, entry]))

const store = createStore(
  combineReducers({
    ...tasksSlice.reducers,
    model,
    auth: (state = {}) => state,
  }) as unknown as Reducer<RootState, ReduxAction>,
)
const { actions } = projectTaskList

const fold: MilestoneHandler = (_event, milestone) => {
  const { filter, filterOptions } = getProjectTasks(store.getState())
  if (!filterOptions || !milestone) return
  const folded = updateMilestoneIdFilter(milestone.id, { filterOptions })
  store.dispatch(actions.applyFilter({ filter, filterOptions: folded }, at))
}

const ignore = () => {}

const Entries = (props: ListProps<TaskListEntry>) => (
  <TaskList
    {...props}
    useScroll
    taskType={TaskType.PROJECT}
    canAddTask
    canDownloadFiles
    supportsDownload
    onTaskClick={ignore}
    onTaskContextMenu={ignore}
    onClickVisibilityButton={fold}
    onClickOptionsButton={ignore}
    onMilestoneAddTask={ignore}
    onMilestoneDownloadAllFiles={ignore}
  />
)

const Tasks = ReduxListStreamedContainer(Entries, projectTaskList, projectTaskListOptions)
const Search = ReduxListFilterStreamedContainer(
  FilterInput,
  projectTaskList,
  projectTaskListOptions,
)

showKeys(StatelessStatusSelectorComponent)

/** What the list asks for is there at once. */
const dispatch = (action: ReduxAction) => {
  store.dispatch(action)
  if (action.type !== actions.initList.TYPE) return action
  store.dispatch(actions.loadSuccess({ list: entries }, at))
  store.dispatch(actions.loadPageSuccess(ALL, at))
  return action
}

const main = document.querySelector('main') as HTMLElement
const root = createRoot(main)
const show = (list: React.ReactNode) =>
  root.render(
    <StoreProvider store={{ ...store, dispatch, state$: buildState$(store) } as never}>
      <Search parentId={PROJECT} />
      {list}
    </StoreProvider>,
  )
show(<Tasks parentId={PROJECT} />)

window.timeOpening = async () => {
  show(null)
  while (document.querySelector('.TaskItem')) await whenDrawn(main)
  const start = performance.now()
  show(<Tasks parentId={PROJECT} />)
  let end = start
  while (!document.querySelector('.TaskItem')) end = await whenDrawn(main)
  return end - start
}

window.timeFolding = async () => {
  const start = performance.now()
  const drawn = whenDrawn(document.querySelector('.List') as Element)
  document.querySelector<HTMLButtonElement>('.MilestoneItem button')?.click()
  return (await drawn) - start
}

let changes = 0
window.timeChange = async () => {
  const [first] = pending
  if (!first) throw new Error('There is no task to change')
  changes += 1
  const task = { ...first, name: `Check anchor 0 again ${changes}` }
  const start = performance.now()
  const drawn = whenDrawn(document.querySelector('.List') as Element)
  store.dispatch(
    actions.syncListSuccess({ ...ALL, list: { [task.id]: task }, isFiltered: false }, at),
  )
  return (await drawn) - start
}
