/*
 * Tests the project task log with the real reducers and epics of the timers slice on a test store.
 * HTTP requests never answer, so the test dispatches the server's reply itself and controls when
 * it arrives. Fake time drives the preview throttle and the grouping by day.
 */
import { NEVER } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { sendHttpRequest } from '~/platform/http-client'
import { trackLocation } from '~/settings/tracking/track-location'
import type { ReduxAction } from '~/state/action'
import { SyncStatus } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import type { ActiveTimer } from '~/timers/active-timer'
import { timersSlice } from '.'
import { pauseTimer, startTimer } from './actions'
import { reduxList } from './active-timers-list'
import { getActiveTimers, getProjectTaskLog } from './selectors'
import { componentOptions, projectTaskLog } from './timer-log-lists'

const {
  epics,
  reducers: { timers },
} = timersSlice

// The automatic mock returns undefined from each function; beforeEach then gives sendHttpRequest
// an observable to return.
vi.mock('~/platform/http-client')

const { actions } = projectTaskLog
const entry = { id: 'log1', start: 1, end: 2, locCap: false, loc: [] }

/**
 * Opens the log of one task with a single logged entry in it, and returns the store with helpers
 * to read the rows and start a timer.
 */
const openLog = (taskId: string) => {
  const app = buildTestStore(
    (state: RootState | undefined, action: ReduxAction) =>
      ({
        timers: timers(state?.timers, action),
        settings: { trackLocation: trackLocation(state?.settings?.trackLocation, action) },
      }) as RootState,
    epics,
  )
  // Has to precede any timer action, because the preview epics listen only once a log has been
  // opened.
  app.dispatch(actions.initList({ parentId: taskId }))
  app.dispatch(actions.loadSuccess({ list: { log1: entry } }, { parentId: taskId }))
  return {
    ...app,
    rows: () => Object.values(getProjectTaskLog(app.getState()).list),
    start: (requestId: string, targetId = 't1') =>
      app.dispatch(
        startTimer({ requestId, targetId, targetCollection: 'tasks', startedAt: Date.now() }),
      ),
  }
}

beforeEach(() => {
  // Months count from 0, so this is half past midnight on a day in May, local time. One hour
  // earlier is already the day before, which the grouping test needs.
  vi.useFakeTimers({ now: new Date(2026, 4, 2, 0, 30) })
  vi.stubGlobal('navigator', {})
  vi.mocked(sendHttpRequest).mockReturnValue(NEVER)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('shows the member’s own work on the open task until the server has logged it', () => {
  const { dispatch, getState, rows, start } = openLog('t1')
  // A timer of another task must leave this log unchanged. Its action still opens a throttle
  // window, so 2500 ms pass before the next start, which then shows at once.
  start('elsewhere', 't2')
  vi.advanceTimersByTime(2500)
  expect(rows()).toEqual([entry])
  const begun = Date.now()
  start('r1')
  expect(rows()).toEqual([entry, expect.objectContaining({ isPreview: true, byName: 'Me' })])
  vi.advanceTimersByTime(1000)
  dispatch(pauseTimer({ requestId: 'r1', endedAt: Date.now() }))
  // The pause came 1000 ms into the window, so the row still has no end; at 3000 ms the window is
  // over and the end is there.
  expect(rows()[1]?.end).toBeUndefined()
  vi.advanceTimersByTime(2000)
  expect(rows()[1]).toMatchObject({ id: `preview-${begun}`, end: begun + 1000 })
  // The answer to the start, which does not know of the pause yet.
  const intervals = [{ id: 'log2', start: begun }]
  // The reply knows the interval's server id but no end, as if it had been written before the
  // pause.
  const model = { ...getActiveTimers(getState()).list.r1, id: 's1', intervals } as ActiveTimer
  const answer = { requestId: 'r1', id: 's1', model, syncStatus: SyncStatus.SUCCESS, syncTime: 1 }
  dispatch(reduxList.actions.updateSyncStatus(answer))
  const logged = {
    id: 'log2',
    start: begun,
    end: begun + 1000,
    byName: 'Me',
    locCap: false,
    loc: [],
  }
  // The preview row is gone, and the logged one joins the server's id with the end known only on
  // the device.
  expect(rows()).toEqual([entry, logged])
})

it('puts each entry under the day of its start', () => {
  const hour = 3_600_000
  // Starts at 00:30 today, 23:30 the day before and 18:30 the day before that, so each entry gets
  // a heading of its own.
  const spans = [Date.now(), Date.now() - hour, Date.now() - 30 * hour]
  const rows = componentOptions.listTransform(
    spans.map((start) => ({ ...entry, id: `${start}`, start, end: start + hour })),
  )
  // Headings are told from entries by their date property.
  const dates = rows.map((row) => ('date' in row ? row.date : 'entry'))
  const [today, yesterday] = [new Date(2026, 4, 1), new Date(2026, 3, 30)].map(Number)
  expect(dates).toEqual(['TODAY', 'entry', today, 'entry', yesterday, 'entry'])
})
