/*
 * Runs the metrics service against a sample app and its server, writing counts and watching what
 * subscribers get. The first case covers the remembered value and the end with the scope, the
 * second a refused read.
 */
import { beforeAll, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'

let app: SampleApp
let task: { id: string; collection: string }

beforeAll(async () => {
  app = await startSampleApp('user')
  task = { id: app.idOf('tasks', 'Clear the ditch'), collection: 'tasks' }
  // Vitest runs a function returned from beforeAll as the teardown.
  return app.stop
})

const setCount = (reqCount: number) =>
  app.server.write({ [`tasks-metrics/${task.id}/data/reqCount`]: reqCount })

it('shows the last counts of a task at once, and follows them while the screen is there', async () => {
  const { bindMetricsToScope } = app.get('TaskMetricsService')
  const scope = app.get('$rootScope').$new()
  setCount(1)
  const seen = vi.fn()
  bindMetricsToScope(scope, task, seen)
  await vi.waitFor(() => expect(seen).toHaveBeenLastCalledWith({ reqCount: 1 }))
  setCount(2)
  await vi.waitFor(() => expect(seen).toHaveBeenLastCalledWith({ reqCount: 2 }))
  scope.$destroy()

  const later = vi.fn()
  bindMetricsToScope(app.get('$rootScope').$new(), task, later, 10_000)
  // Checked without waiting: with a delay of ten seconds, this value can only be the remembered
  // one.
  expect(later.mock.calls).toEqual([[{ reqCount: 2 }]])
  setCount(3)
  expect(seen).toHaveBeenCalledTimes(2)
})

it('ends with nothing, and without a report, for a task that the member may not see', async () => {
  const secret = app.idOf('tasks', 'What we pay the farmer')
  app.server.write({ [`tasks-metrics/${secret}/data/reqCount`]: 1 })
  const seen: unknown[] = []
  // Resolves on completion, so a stream that stayed open after the refusal would time out here.
  await new Promise<void>((complete) => {
    app
      .get('TaskMetricsService')
      .getMetrics$({ id: secret, collection: 'tasks' })
      .subscribe({ next: (metrics) => seen.push(metrics), complete })
  })
  expect(seen).toEqual([null])
})
