import { BehaviorSubject, NEVER, of } from 'rxjs'
import { expect, it } from 'vitest'
import { openPage } from '~/core-components/test-components'
import { LiveStatusChart } from './live-status-chart'
import { BaseStatusChartComponent } from './status-chart'
import type { StatusMetrics } from './status-slices'
import { TaskStatusTable } from './status-table'

const { draw } = openPage()

const show = async (metrics: StatusMetrics | null, availableWidth?: number) => {
  // The constant assertion keeps 'task' a literal, which the prefix's type demands.
  const props = { label: 'Tasks', metricPrefix: 'task', metrics, availableWidth } as const
  await draw(<BaseStatusChartComponent {...props} />)
  const texts = (selector: string) =>
    [...document.querySelectorAll(selector)].map(({ textContent }) => textContent)
  return {
    count: texts('.StatusChart__count')[0],
    ring: texts('svg text'),
    width: document.querySelector('svg')?.style.width,
    legend: texts('.StatusChart__legend li').length,
    notice: texts('.StatusOverlay__message')[0],
  }
}

const METRICS = { taskCount: 5, taskApproved: 2, taskSubmitted: 1, taskRejected: 1 }

// Four figures above zero make three slices, so one slice adds two of them up. The pending 0 gets
// no slice in the ring but keeps its place among the six of the legend. The width is (360 - 40) *
// 0.5 = 160.
it('shows the share of each status, and all of them in its legend', async () => {
  expect(await show({ ...METRICS, taskHasRejection: 1, taskPending: 0 }, 360)).toMatchObject({
    count: '5',
    ring: ['2', '1', '2'],
    width: '160px',
    legend: 6,
  })
})

// The first two cases lack figures or a width and so are loading. The last two are complete but
// have nothing to draw: a count of 0, and a width of 40 that the margin uses up, (40 - 40) * 0.5 =
// 0.
it.each([
  ['its figures have come', null, 360, 'Loading'],
  ['it has been measured', METRICS, undefined, 'Loading'],
  ['there is anything', { ...METRICS, taskCount: 0 }, 360, 'No Data'],
  ['there is room', METRICS, 40, 'No Data'],
])('has no ring before %s', async (_case, metrics, width, notice) => {
  expect(await show(metrics, width)).toMatchObject({ ring: [], legend: 0, notice })
})

it('says so when its figures cannot come', async () => {
  const props = {
    label: 'Tasks',
    metricPrefix: 'task',
    metrics: null,
    availableWidth: 360,
  } as const
  await draw(<BaseStatusChartComponent {...props} isOnline={false} />)
  expect(document.body.textContent).toContain('The server could not be reached.')
})

it('waits for its figures while a first connection may still come', async () => {
  const lost$ = new BehaviorSubject(false)
  // The services hang on the component itself, so they have to be there before it is drawn, and
  // they stay set after this test. online$ is false while lost$ is false too: the chart must go by
  // the second and keep waiting.
  LiveStatusChart.dependencies = {
    FirebaseConnectionService: { online$: of(false), lost$ } as never,
    FirebaseUtil: { firebaseRef: () => ({ observe: () => NEVER }) } as never,
  }
  const chart = <LiveStatusChart label="Tasks" metricPrefix="task" assetProjectId="a1p1" />
  await draw(chart)
  expect(document.body.textContent).toContain('Loading')
  // The figures are still null, so losing the connection is what turns the loading notice into the
  // message about the server.
  lost$.next(true)
  await draw(chart)
  expect(document.body.textContent).toContain('The server could not be reached.')
})

// The total comes first in its row, hence '5Tasks'. The statuses without a figure in METRICS show
// a dash and not 0.
it('has the same figures as a table, with a dash for what is not known', async () => {
  await draw(<TaskStatusTable metrics={METRICS} />)
  const rows = [...document.querySelectorAll('.item')].map(({ textContent }) => textContent)
  const others = [
    'Cancelled-',
    'Pending-',
    'In Progress-',
    'Submitted1',
    'Rejections1',
    'Approved2',
  ]
  expect(rows).toEqual(['5Tasks', ...others])
})
