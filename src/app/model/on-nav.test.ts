/*
 * Checks that opening a task by its address brings the task's project into the model, and that
 * this gets along with choices made before and after it. Each test drives a test model by
 * dispatching actions, moving fake timers on, and letting records arrive or fail by id. The tests
 * look at two things that can differ for a while: the records assigned to the model and the ids
 * its live items follow.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { stateChangeSuccess } from '~/platform/router-store'
import {
  assignAssetToModel,
  assignOrganizationToModel,
  assignProjectToModel,
  selectedAsset,
  selectedProject,
} from './actions'
import { onNavEpic } from './on-nav'
import { at, startTestModel } from './test-model'

/**
 * It lies in p1 of o1, so p1 is the project that a navigation has to bring.
 */
const task = { collection: 'tasks', org: 'o1', project: { id: 'p1', collection: 'projects' } }
/**
 * Answers with the same task for whatever class and id are asked.
 */
const $injector = { get: () => ({ $get: async () => task }) }

let app: ReturnType<typeof startTestModel>

beforeEach(() => {
  vi.useFakeTimers()
  app = startTestModel({ epics: [onNavEpic], services: { $injector } })
  // The organization is in place before each test, which leaves only the project to be brought.
  app.dispatch(assignOrganizationToModel(at('o1')))
})
afterEach(() => {
  vi.useRealTimers()
})

const openTask = async () => {
  const record = { param: 'taskId', className: 'TaskDomain' }
  const currentState = { name: 'app.projects.tasks-requirements', data: { record } }
  app.dispatch(stateChangeSuccess({ currentState, currentParams: { taskId: 't1' } } as never))
  // Lets pending promises run and outlasts the 10 ms that a live item waits between two records.
  await vi.advanceTimersByTimeAsync(50)
}
/**
 * The live item moves with the choice, so this can be ahead of the assigned project.
 */
const followed = () => app.getState().model.observables.project.id

it('brings the project of the task that is opened by its address', async () => {
  await openTask()
  await app.arrive('p1')
  expect(app.ids()).toEqual({ organization: 'o1', project: 'p1' })
})

it('stays with the task when a project chosen before arrives late', async () => {
  app.dispatch(assignProjectToModel(at('p1')))
  app.dispatch(assignAssetToModel(null))
  await vi.advanceTimersByTimeAsync(50)
  app.dispatch(selectedProject('p2'))
  await vi.advanceTimersByTimeAsync(50)
  expect(followed()).toBe('p2')

  await openTask()
  // The record of p2 comes only after the task was opened, and must not displace p1.
  await app.arrive('p2')
  expect([app.ids(), followed()]).toEqual([{ organization: 'o1', project: 'p1' }, 'p1'])
})

it('stays with the asset that was chosen, whose record is still on its way', async () => {
  app.dispatch(assignProjectToModel(at('p1')))
  app.dispatch(assignAssetToModel(at('a1')))
  await vi.advanceTimersByTimeAsync(50)
  app.dispatch(selectedAsset('a2'))
  await openTask()
  // No record of a2 has arrived, so its choice shows only in the live item.
  expect(app.getState().model.observables.asset.id).toBe('a2')
})

it('brings it with the connection, where the device knows neither the task nor its project', async () => {
  const online$ = new BehaviorSubject(false)
  const connection = {
    online$,
    // Reads the subject, so that both views of the connection agree.
    get online() {
      return online$.value
    },
  }
  // The first lookup, made while offline, uses up the rejection; those after it find the task.
  const $get = vi.fn().mockRejectedValueOnce('offline').mockResolvedValue(task)
  app = startTestModel({
    epics: [onNavEpic],
    services: { $injector: { get: () => ({ $get }) }, FirebaseConnectionService: connection },
  })
  app.dispatch(assignOrganizationToModel(at('o1')))
  await openTask()
  online$.next(true)
  await vi.advanceTimersByTimeAsync(50)
  // The task is found this time but its project fails to load, so the model still lacks one.
  await app.fail('p1')
  expect(app.ids()).toEqual({ organization: 'o1' })
  // Only a change to online starts another try, so the line has to drop first.
  online$.next(false)
  online$.next(true)
  await vi.advanceTimersByTimeAsync(50)
  await app.arrive('p1')
  expect(app.ids()).toEqual({ organization: 'o1', project: 'p1' })
  // Its member goes on from there, and the line breaks once more.
  app.dispatch(selectedProject('p2'))
  // The task's place was reached before, so this reconnect must not lead back from p2 to p1.
  online$.next(false)
  online$.next(true)
  await vi.advanceTimersByTimeAsync(50)
  await app.arrive('p2')
  expect(app.ids()).toEqual({ organization: 'o1', project: 'p2' })
})
