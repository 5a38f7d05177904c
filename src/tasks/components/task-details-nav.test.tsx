/*
 * Checks that a wrapped view appears only while the router and the store point at its task. One
 * subject stands in for the whole store: the container reads its value for the first render and
 * subscribes to it for later ones, so a test sets the state before it draws.
 */
import { BehaviorSubject } from 'rxjs'
import { beforeEach, expect, it } from 'vitest'
import { openPage, pass, settle } from '~/core-components/test-components'
import { TaskType } from '~/tasks/task-type'
import { TaskDetailsNavContainer } from './task-details-nav'

const { draw } = openPage()

const PROJECT_PAGE = 'app.projects.tasks-requirements'

/** The page on the screen, and the tasks whose requirements the store holds. */
const stateOf = (name: string, taskId: string, loaded: { project?: string; asset?: string }) => ({
  router: { currentState: { name }, currentParams: { taskId } },
  requirements: {
    projectRequirements: { parentId: loaded.project },
    assetRequirements: { parentId: loaded.asset },
  },
})

const state$ = new BehaviorSubject<object>({})
const text = () => document.body.textContent
const Shown = TaskDetailsNavContainer(({ parentId }) => <b>{parentId}</b>)

beforeEach(() => {
  TaskDetailsNavContainer.dependencies = {
    $ngRedux: { getState: () => state$.value, state$ },
  } as never
})

// The route's task id decides only on the kind's own requirements page. In the first row it is
// "a", so the loaded "b" does not matter; in the last row the page belongs to another kind, so the
// loaded "b" decides and hides "a".
it.each([
  [TaskType.PROJECT, stateOf(PROJECT_PAGE, 'a', { project: 'b' }), 'a'],
  [TaskType.PROJECT, stateOf(PROJECT_PAGE, 'b', { project: 'a' }), ''],
  [TaskType.PROJECT, stateOf('app.projects.tasks', 'b', { project: 'a' }), 'a'],
  [TaskType.ASSET, stateOf(PROJECT_PAGE, 'a', { asset: 'b' }), ''],
])('of kind %s, in %o it shows "%s"', async (taskType, state, shown) => {
  state$.next(state)
  await draw(<Shown taskType={taskType} parentId="a" />)
  expect(text()).toBe(shown)
})

// With init false the view stands although the route says "b". The answer of the store comes
// through a timer, hence the wait before each later check.
it('follows the route, from when it may begin', async () => {
  state$.next(stateOf(PROJECT_PAGE, 'b', {}))
  await draw(<Shown taskType={TaskType.PROJECT} parentId="a" init={false} />)
  expect(text()).toBe('a')
  await draw(<Shown taskType={TaskType.PROJECT} parentId="a" />)
  await pass(1)
  expect(text()).toBe('')
  await settle(() => state$.next(stateOf(PROJECT_PAGE, 'a', {})), 1)
  expect(text()).toBe('a')
})
