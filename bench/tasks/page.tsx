import { memo } from 'react'
import { createRoot } from 'react-dom/client'
import { combineReducers, legacy_createStore as createStore, type Reducer } from 'redux'
import { of } from 'rxjs'
import { model } from '~/app/model/reducers'
import { Button } from '~/core-components/buttons/button'
import { List } from '~/core-components/lists/list'
import { ListItem, Row } from '~/core-components/lists/rows'
import { StatusMark } from '~/core-components/marks/statuses'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nComponent } from '~/core-utilities/i18n'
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
import { projectTaskListOptions } from '~/tasks/components/task-list-options'
import { TASK_COLLECTION } from '~/tasks/names'
import { tasks } from '~/tasks/store'
import { projectTaskList } from '~/tasks/store/lists'
import { updateMilestoneIdFilter } from '~/tasks/store/milestone-folding'
import { getProjectTasks } from '~/tasks/store/selectors'
import { isMilestone, type TaskListEntry } from '~/tasks/task-list-entry'
import { TASK_STATUSES } from '~/tasks/task-status'
import '../../src/app/styles/index.css'
import { whenDrawn } from '../drawn-rows'

/** A project with 5,000 tasks under a hundred milestones, which the device holds. */

const PROJECT = 'p'
const at = { parentId: PROJECT }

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
  combineReducers({ tasks, model, auth: (state = {}) => state }) as unknown as Reducer<
    RootState,
    ReduxAction
  >,
)
const { actions } = projectTaskList

const fold = (_event: unknown, { id }: TaskListEntry) => {
  const { filter, filterOptions } = getProjectTasks(store.getState())
  if (!filterOptions) return
  const folded = updateMilestoneIdFilter(id, { filterOptions })
  store.dispatch(actions.applyFilter({ filter, filterOptions: folded }, at))
}

const EntryRow = memo(({ entry }: { entry: TaskListEntry }) => (
  <ListItem>
    <Row
      lead={
        isMilestone(entry) ? (
          <Button label={entry.isCollapsed ? '+' : '—'} bindParam={entry} onClick={fold} />
        ) : (
          <StatusMark status="pending" />
        )
      }
      name={entry.name}
      line={entry.description}
    />
  </ListItem>
))

const TaskList = ({ list, mode, onLoadMore }: ListProps<TaskListEntry>) => (
  <List mode={mode} useScroll onLoadMore={onLoadMore}>
    {list.map((entry) => (
      <EntryRow key={entry.id} entry={entry} />
    ))}
  </List>
)

const Tasks = ReduxListStreamedContainer(TaskList, projectTaskList, projectTaskListOptions)
const Search = ReduxListFilterStreamedContainer(
  FilterInput,
  projectTaskList,
  projectTaskListOptions,
)

const $translate = { isReady: () => true, loaded$: of(undefined), text: (key: string) => key }
Object.assign(I18nComponent.dependencies, { $translate })

/** What the list asks for is there at once. */
const dispatch = (action: ReduxAction) => {
  store.dispatch(action)
  if (action.type !== actions.initList.TYPE) return action
  store.dispatch(actions.loadSuccess({ list: entries }, at))
  store.dispatch(actions.loadPageSuccess({ hasMore: false, currentPage: 50, total: 5100 }, at))
  return action
}

createRoot(document.querySelector('main') as HTMLElement).render(
  <StoreProvider store={{ ...store, dispatch, state$: buildState$(store) } as never}>
    <Search parentId={PROJECT} />
    <Tasks parentId={PROJECT} />
  </StoreProvider>,
)

window.timeFolding = async () => {
  const start = performance.now()
  const drawn = whenDrawn(document.querySelector('.List') as Element)
  document.querySelector<HTMLButtonElement>('.List .item button')?.click()
  return (await drawn) - start
}
