import { defer, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { requestLogout } from '~/state/session-actions'
import { assignProjectToModel, projectDeleted } from './actions'
import { deletionEpics } from './deletion-watch'
import { at, startTestModel } from './test-model'

const EVENT = 'event:deleting:project'

let records: Map<string, Subject<object>>
let log: unknown[]
let app: ReturnType<typeof startTestModel>

const observe = (path: string) => {
  const record = new Subject<object>()
  records.set(path, record)
  return record
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  records = new Map()
  log = []
  app = startTestModel({
    epics: deletionEpics,
    services: {
      EventBus: { broadcast: (event: string) => log.push([event, app.ids().project]) },
      FirebaseUtil: {
        firebaseRef: (path: string[]) => ({ observe: () => defer(() => observe(path.join('/'))) }),
      },
    },
  })
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

const tell = (id: string, exists: boolean, isDeleting?: boolean) =>
  records
    .get(`projects/${id}`)
    ?.next({ exists: () => exists, child: () => ({ val: () => isDeleting ?? null }) })

it.each([
  ['is on its way out', () => tell('p1', true, true)],
  ['has gone', () => tell('p1', false)],
])('takes a record that %s out of the model, after telling who works with it', (_name, remove) => {
  app.dispatch(assignProjectToModel(at('p1')))
  tell('p1', true)
  expect(app.ids()).toEqual({ project: 'p1' })
  remove()
  tell('p1', false)
  expect(log).toEqual([[EVENT, 'p1']])
  expect(app.actions.filter(({ type }) => type === projectDeleted.TYPE)).toEqual([
    projectDeleted('p1'),
  ])
  expect(app.ids()).toEqual({})
})

it('keeps a record that it may not read, and looks again until the member logs out', async () => {
  app.dispatch(assignProjectToModel(at('p1')))
  for (const _time of [1, 2]) {
    records.get('projects/p1')?.error(new Error('refused'))
    records.clear()
    await vi.advanceTimersByTimeAsync(2500)
    expect(records.has('projects/p1')).toBe(true)
  }
  expect(app.ids()).toEqual({ project: 'p1' })
  app.dispatch(requestLogout())
  tell('p1', false)
  expect(log).toEqual([])
})
