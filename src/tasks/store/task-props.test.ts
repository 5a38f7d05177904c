/*
 * Checks the three streams that buildTaskPropsByType derives from the state. Each test starts a
 * BehaviorSubject with one state, subscribes, pushes further states and then compares everything
 * that was collected, so an emission too many fails as surely as a wrong value. The states are
 * partial objects cast to RootState and hold what these streams read.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it } from 'vitest'
import type { RootState } from '~/state/root-state'
import { TaskType } from '~/tasks/task-type'
import { buildTaskPropsByType } from './task-props'

const live = (id: string) => ({ item: { id, name: id } })
/**
 * The same task fills the asset and the project slot and doubles as the route's parameters, so one
 * helper serves both task types. None of these parameters is called taskId, so the record is taken
 * as it stands and no list is needed in the state.
 */
const build = (task: object | undefined, view = 'app.assets.tasks-requirements') =>
  ({
    model: {
      observables: { organization: live('o'), project: live('p'), assetProject: live('ap') },
    },
    router: { currentState: { name: view }, currentParams: task ?? {} },
    tasks: { assetTask: { item: task }, projectTask: { item: task } },
  }) as unknown as RootState

it('leads to the task once it has loaded, and calls it by its present name', () => {
  const state$ = new BehaviorSubject(build(undefined))
  const paths: unknown[] = []
  const { breadcrumbPath$ } = buildTaskPropsByType(TaskType.ASSET, state$)
  breadcrumbPath$.subscribe((path) => paths.push([path.length, path.at(-1)?.label]))
  // Four states give three paths: the second 'Climb' is a new object, but with the same id and
  // name the link is not built again. The length stays 4 because an empty link holds the last
  // place until the task is there.
  for (const name of ['Climb', 'Climb', 'Climb again']) state$.next(build({ id: 't', name }))
  expect(paths).toEqual([
    [4, undefined],
    [4, 'Climb'],
    [4, 'Climb again'],
  ])
})

it('tells the parameters of the route only while a page of the task is shown', () => {
  const params = { id: 't' }
  const state$ = new BehaviorSubject(build(params, 'app.projects.tasks'))
  const seen: unknown[] = []
  buildTaskPropsByType(TaskType.PROJECT, state$).stateParams$.subscribe((one) => seen.push(one))
  state$.next(build(params, 'app.projects.tasks-timer-log'))
  // This is a timer log too, but one of an asset, so the stream for project tasks must not emit
  // 'u'.
  state$.next(build({ id: 'u' }, 'app.assets.tasks-timer-log'))
  expect(seen).toEqual([params])
})

it('knows the task from its list until the record has come, and shows no other one meanwhile', () => {
  const listed = { id: 't', collection: 'tasks', name: 'Climb' }
  const stateOf = (item?: object, list: object = {}) =>
    ({
      ...build(undefined),
      router: { currentState: { name: '' }, currentParams: { taskId: 't' } },
      tasks: { projectTask: { item }, projectTaskList: { list } },
    }) as unknown as RootState
  // The route asks for 't' while the record still holds 'former', so the entry from the list is
  // expected first.
  const state$ = new BehaviorSubject(stateOf({ id: 'former' }, { t: listed }))
  const seen: unknown[] = []
  buildTaskPropsByType(TaskType.PROJECT, state$).task$.subscribe((task) => seen.push(task))
  // Record and list are both empty now. The listed task comes a second time because the scan
  // remembers its last result and the id still fits the route.
  state$.next(stateOf())
  const read = { ...listed, name: 'Climb again' }
  state$.next(stateOf(read))
  expect(seen).toEqual([listed, listed, read])
})
