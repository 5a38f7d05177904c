/*
 * Plays the timer of one task and the list of active timers against a store that runs the real
 * reducers for timers and server status. The tests fill that store through `openStore`, draw a
 * component inside `StoreProvider`, click buttons and then read the text of the page. Time moves
 * only by hand: the clock is put to `NOW` before a test, and `advanceTimersByTime` lets a running
 * timer grow. What is expected on the clock therefore follows exactly from the intervals given and
 * the time advanced.
 */
import { act } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { click, find, openPage } from '~/core-components/test-components'
import { GpsStatus } from '~/core-utilities/device-services/gps-status'
import { createGeoJsonPoint } from '~/core-utilities/location/coordinates'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import { SyncStatus } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import type { RootState } from '~/state/root-state'
import { pingServerError } from '~/state/server/ping-actions'
import { serverStatus } from '~/state/server/server-status'
import type { ActiveTimer } from '~/timers/active-timer'
import { timersSlice } from '~/timers/store'
import { reduxList } from '~/timers/store/active-timers-list'
import { ActiveTimerList } from './active-timer-list'
import { TaskInfoTimer } from './task-info-timer'

const { timers } = timersSlice.reducers

const { draw } = openPage()
const MINUTE = 60_000
/**
 * Months count from zero in `Date.UTC`, so this is noon on 1 May 2026, the date that the list is
 * expected to show.
 */
const NOW = Date.UTC(2026, 4, 1, 12)

/**
 * Worked from 11:00 to 11:30, half an hour before `NOW`. `totalTime`, `startedAt` and `endedAt`
 * repeat what follows from the interval, so a test that overrides `intervals` has to override them
 * as well.
 */
const paused = (given: Partial<ActiveTimer> = {}): ActiveTimer => ({
  id: 's1',
  requestId: 'r1',
  target: { collection: 'tasks', id: 't1', value: 'Dig' },
  parentName: 'Chimney',
  intervals: [{ start: NOW - 60 * MINUTE, end: NOW - 30 * MINUTE }],
  totalTime: 30 * MINUTE,
  startedAt: null,
  endedAt: NOW - 30 * MINUTE,
  locCap: false,
  loc: [],
  ...given,
})

const openStore = (...held: ActiveTimer[]) => {
  // The state has these two branches and no others, so a selector that reads another branch finds
  // undefined there.
  const store = buildTestStore(
    (state: RootState | undefined, action: ReduxAction) =>
      ({
        timers: timers(state?.timers, action),
        settings: { serverStatus: serverStatus(state?.settings?.serverStatus, action) },
      }) as RootState,
    [],
  )
  // Keyed by id: of two timers with the same id only the last would be held, while `total` below
  // would count both.
  const list = Object.fromEntries(held.map((timer) => [timer.id, timer]))
  store.dispatch(reduxList.actions.loadSuccess({ list }))
  store.dispatch(
    reduxList.actions.loadPageSuccess({ hasMore: false, currentPage: 0, total: held.length }),
  )
  return store
}
/**
 * In document order, so the expected arrays also fix the order of the buttons.
 */
const titles = () => [...document.querySelectorAll('button')].map(({ title }) => title)
/**
 * Null means that there is no such element, an empty string that it is there without text. The
 * tests rely on the difference.
 */
const text = (selector: string) => document.querySelector(selector)?.textContent ?? null

beforeEach(() => {
  vi.setSystemTime(NOW)
  // An empty `geolocation` is enough for the device to count as one that can tell its place. The
  // test for devices without it replaces this stub.
  vi.stubGlobal('navigator', { geolocation: {} })
})
afterEach(() => vi.unstubAllGlobals())

describe('the timer on a task', () => {
  // The task has the same collection and id as the target in `paused()`, which is how a held timer
  // is found for it.
  const show = async (status: string, ...held: ActiveTimer[]) => {
    const store = openStore(...held)
    const task = { id: 't1', collection: 'tasks', name: 'Dig', status }
    await draw(
      <StoreProvider store={store as never}>
        <TaskInfoTimer task={task} parentName="Chimney" />
      </StoreProvider>,
    )
    return store
  }

  it('can be started, paused and stopped, and then started anew', async () => {
    const store = await show('pending')
    await click('button')
    expect([text('.timer-clock'), titles()]).toEqual(['00:00', ['Stop', 'Pause']])
    // 65 seconds are one whole minute and 5 seconds, hence 01:05 below.
    await act(() => vi.advanceTimersByTime(65_000))
    await click('[title=Pause]')
    expect([text('.timer-clock'), titles()]).toEqual(['01:05', ['Stop', 'Resume']])
    await click('[title=Stop]')
    expect(text('.timer-clock')).toBeNull()
    await click('button')
    // The stopped timer stays in the list, marked as stopped, and the new start adds a second one
    // under a request id of its own.
    expect(Object.values(store.getState().timers.activeTimers.list)).toHaveLength(2)
  })

  it('says that it waits on the device where the server cannot be reached', async () => {
    const { dispatch } = await show('pending', paused())
    await click('[title=Resume]')
    // The resumed timer has a change to send, but nothing is said of it as long as the server
    // counts as reachable.
    expect(text('.unsent')).toBeNull()
    await act(() => dispatch(pingServerError()))
    expect(text('.unsent')).toContain('Waits on this device')
    // On a dead line an attempt lasts as long as the outage.
    const attempt = { id: 's1', syncTime: NOW, syncStatus: SyncStatus.IN_PROGRESS }
    await act(() => dispatch(reduxList.actions.updateSyncStatus(attempt)))
    expect(text('.unsent')).toContain('Waits on this device')
  })

  it('has one place for its start and one for its clock', async () => {
    const task = { id: 't1', collection: 'tasks', name: 'Dig', status: 'pending' }
    const part = (name: 'start' | 'clock') => (
      <div className={name}>
        <TaskInfoTimer task={task} parentName="Chimney" part={name} />
      </div>
    )
    await draw(
      <StoreProvider store={openStore() as never}>
        {part('start')}
        {part('clock')}
      </StoreProvider>,
    )
    // Without a timer the clock part draws nothing, so only the empty wrapper is left. After the
    // start it is the other way round.
    expect(text('.clock')).toBe('')
    await click('.start button')
    expect([text('.start'), text('.clock .timer-clock')]).toEqual(['', '00:00'])
  })

  it('is not offered for work that is over', async () => {
    await show('cancelled')
    expect(document.querySelector('button')).toBeNull()
  })

  it('can still be stopped when the work has been accepted meanwhile', async () => {
    await show('approved', paused())
    // The timer that is held outweighs the status of the task: its 30 minutes stay visible and it
    // can be ended or resumed.
    expect([text('.timer-clock'), titles()]).toEqual(['30:00', ['Stop', 'Resume']])
  })

  // A row holds the name of the case, the fields laid over `paused()` and the text expected for
  // the place.
  it.each<[string, Partial<ActiveTimer>, string]>([
    ['nowhere yet', {}, '(Not Captured)'],
    [
      'where it should be',
      {
        locCap: true,
        loc: [{ tim: 1, lat: 50, lon: 8 }],
        geo: createGeoJsonPoint(50, 8),
        gpsStatus: GpsStatus.WATCHING,
      },
      'At location',
    ],
    ['somewhere that is still looked for', { gpsStatus: GpsStatus.REQUESTING }, ''],
  ])('tells that the work is done %s', async (_case, given, place) => {
    await show('pending', paused(given))
    // The words of the navigation button are cut out, so that only the place itself is compared.
    expect(text('.timer-place')?.replace('NavigateTo', '')).toBe(place)
  })

  it('has no place on a device that can not tell it', async () => {
    vi.stubGlobal('navigator', {})
    // This timer does hold a position, so it is the device and not a lack of data that hides the
    // place.
    await show('pending', paused({ locCap: true, loc: [{ tim: 1, lat: 50, lon: 8 }] }))
    expect(text('.timer-place')).toBeNull()
  })
})

it('the list of timers counts, leads to their tasks, and loses those that are stopped', async () => {
  const onClickItem = vi.fn()
  await draw(
    <StoreProvider store={openStore(paused()) as never}>
      <ActiveTimerList onClickItem={onClickItem} />
    </StoreProvider>,
  )
  // 30 minutes are 0 whole hours and 30 minutes; a space follows every unit, the last one too.
  expect(text('.timer-counter')).toBe('0H 30M ')
  expect(find('.ActiveTimerItem').textContent).toContain('Paused: May 1, 2026')
  await click('[title=Resume]')
  // 30 minutes from before and 31 more make 61, shown as 1H 1M.
  await act(() => vi.advanceTimersByTime(31 * MINUTE))
  expect(text('.timer-counter')).toBe('1H 1M ')
  // The click on Resume must not count as a click on the item, which would lead away to the task.
  expect(onClickItem).not.toHaveBeenCalled()
  await click('.ActiveTimerItem')
  expect(onClickItem.mock.lastCall?.[1]).toMatchObject({ id: 's1' })
  await click('[title=Stop]')
  await act(() => vi.advanceTimersByTime(1000))
  expect(text('.StatusOverlay')).toBe('No active timers.')
})
