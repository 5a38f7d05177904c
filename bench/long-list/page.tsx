/*
 * Draws a search box above a list of 5,000 tasks, both joined to one store through the app's own
 * list containers. The tasks are put into the store by hand, so no request is needed. What is
 * typed becomes the filter of the list, which then decides which rows are drawn. The measurement
 * outside types into the box or calls window.scrollThrough.
 */
import { createRoot } from 'react-dom/client'
import { legacy_createStore as createStore, type Reducer } from 'redux'
import { NEVER } from 'rxjs'
import { Button } from '~/core-components/buttons/button'
import { List } from '~/core-components/lists/list'
import { ListItem, Row } from '~/core-components/lists/rows'
import { FilterInput } from '~/core-components/searching/search-box'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem as StoredItem } from '~/state/lists/list-state'
import { ReduxList } from '~/state/lists/redux-list'
import { buildState$ } from '~/state/store/store-service'
import '../../src/app/styles/index.css'
import '../drawn-rows'
import { showKeys } from '../show-keys'

/** A screen as the app has many: a search box over the rows of a store list. */

interface Task {
  id: string
  name: string
  description: string
}

/**
 * Built once and used for each task that isVisible checks. Descriptions hold no digits, so a
 * number can only match a name.
 */
const matches = applyAutoFilter(['name', 'description'], 1)

const list = new ReduxList<Task>({
  baseApiUrl: '',
  prefix: '@@bench',
  // The reducer of the list is the root of this store, so the whole state is the state of the
  // list.
  getState: (state) => state as never,
  logger: console as never,
  hasParentId: false,
  listPath: 'tasks',
  // Never emits, so nothing from outside changes the list during a measurement.
  syncNotifier: () => NEVER,
  useAutoFilter: true,
  isVisible: (task, { filter }) => matches(task, filter),
  // Compares names as text, so "Check anchor 10" comes before "Check anchor 2". Names are unique,
  // so a tie need not be handled.
  applySortOptions: (tasks) => tasks.sort((a, b) => (a.name < b.name ? -1 : 1)),
})
/**
 * The page starts the list itself with initList below, so the container must not do it as well.
 */
const options = applyDefaultReduxListComponentOptions(list.options, { autoInit: false })

const tasks = Array.from({ length: 5000 }, (_, index) => ({
  id: `t${index}`,
  name: `Check anchor ${index}`,
  description: `Photo of the anchor on the ${index % 2 ? 'north' : 'south'} side`,
}))

const TaskList = ({ list, mode, onLoadMore }: ListProps<StoredItem<Task>>) => (
  <List mode={mode} useScroll onLoadMore={onLoadMore}>
    {list.map((task) => (
      <ListItem key={task.id}>
        <Row
          name={task.name}
          line={task.description}
          trail={<Button title="Options" iconClass="ion-android-more-vertical" bindParam={task} />}
        />
      </ListItem>
    ))}
  </List>
)

/**
 * Both containers get the same list and options, which is how the search box acts on these rows.
 */
const Tasks = ReduxListStreamedContainer(TaskList, list, options)
const Search = ReduxListFilterStreamedContainer(FilterInput, list, options)

const store = createStore(list.reducers.reducer as Reducer<unknown, ReduxAction>)
// Goes first, as the tasks are loaded into a list that has been set up.
store.dispatch(list.actions.initList())
store.dispatch(
  list.actions.loadSuccess({ list: Object.fromEntries(tasks.map((task) => [task.id, task])) }),
)
// Says that the only page is complete: with hasMore false there is nothing further to load while
// the rows scroll.
store.dispatch(list.actions.loadPageSuccess({ hasMore: false, currentPage: 0, total: 5000 }))

showKeys()

// The components expect a store that also offers its state as a stream, so state$ is added to a
// copy of it.
createRoot(document.querySelector('main') as HTMLElement).render(
  <StoreProvider store={{ ...store, state$: buildState$(store) } as never}>
    <Search />
    <Tasks />
  </StoreProvider>,
)

window.scrollThrough = (distance, frames) =>
  new Promise((resolve) => {
    const pane = document.querySelector('.List__scroll') as Element
    pane.scrollTop = 0
    const times: number[] = []
    const onFrame = (now: number) => {
      times.push(now)
      pane.scrollTop += distance
      // Runs one frame more than asked for, as 240 lengths need 241 times. Times of 100, 116 and
      // 150 give lengths of 16 and 34.
      if (times.length <= frames) requestAnimationFrame(onFrame)
      else resolve(times.slice(1).map((time, index) => time - (times[index] as number)))
    }
    requestAnimationFrame(onFrame)
  })
