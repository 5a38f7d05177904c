/*
 * Draws the calendar with made-up tasks and puts a timer for it on the window. The tasks become
 * events once, while the module loads, so that converting them is in no measured time. A
 * measurement takes the events away, clicks a view's button and times how long the events take to
 * come back. The caller names a view by its position, so its order of views must be that of the
 * toolbar's buttons.
 */
import { createRoot } from 'react-dom/client'
import { combineReducers, legacy_createStore as createStore, type Reducer } from 'redux'
import { model } from '~/app/model/reducers'
import { convertTasks } from '~/calendar/calendar-events'
import type { CalendarTask } from '~/calendar/calendar-task'
import { OrgCalendarView } from '~/calendar/components/org-calendar-view'
import type { ReduxAction } from '~/state/action'
import { StoreProvider } from '~/state/components/fuse'
import type { RootState } from '~/state/root-state'
import { buildState$ } from '~/state/store/store-service'
import { ViewMode } from '~/state/view-mode'
import { TASK_COLLECTION } from '~/tasks/names'
import { TASK_STATUSES } from '~/tasks/task-status'
import '../../src/app/styles/index.css'
import { whenDrawn } from '../drawn-rows'
import { showKeys } from '../show-keys'

/** The work of a large organization: 2,000 tasks in a month, half of them at a time of the day. */

const MONTH = new Date(2027, 2, 1)
const DAYS = 31

/**
 * Even numbers get a time between 8:00 and 16:30, odd ones no time and noon as their date. Number
 * 38 falls on day 1 + 7 = 8, at 480 + 570 % 540 = 510 minutes, which is 8:30, and lasts 30 * 3 =
 * 90 minutes.
 */
const tasks = Array.from({ length: 2000 }, (_, index): CalendarTask => {
  const day = 1 + (index % DAYS)
  const useTime = index % 2 === 0
  const minutes = useTime ? 8 * 60 + ((index * 15) % (9 * 60)) : 12 * 60
  return {
    id: `t${index}`,
    collection: TASK_COLLECTION,
    name: `Check anchor ${index} on the ${index % 4 ? 'north' : 'south'} side`,
    status: TASK_STATUSES[index % TASK_STATUSES.length] ?? 'pending',
    scheduled: new Date(2027, 2, day, 0, minutes).getTime(),
    submittedOn: new Date(2027, 2, day, 0, minutes).getTime(),
    cancelledOn: new Date(2027, 2, day, 0, minutes).getTime(),
    useTime,
    duration: useTime ? 30 * (1 + (index % 6)) : null,
    assignedTo: { id: `p${index % 40}`, collection: 'personnel', name: 'Ines', avi: 'I', avc: 3 },
    project: { name: 'Mast strengthening' },
  }
})
const events = convertTasks(tasks)

showKeys()

const store = createStore(
  combineReducers({ model, auth: (state = {}) => state }) as unknown as Reducer<
    RootState,
    ReduxAction
  >,
)
const main = document.querySelector('main') as HTMLElement
const root = createRoot(main)
const ignore = () => {}

/**
 * The same root and components each time, so React updates the mounted calendar instead of
 * building a new one.
 */
const show = (isLoaded: boolean) =>
  root.render(
    <StoreProvider store={{ ...store, state$: buildState$(store) } as never}>
      <OrgCalendarView
        mode={ViewMode.SUCCESS}
        events={isLoaded ? events : []}
        date={MONTH}
        breadcrumbPath={[]}
        onNavigate={ignore}
        onRetry={ignore}
        onSelectEvent={ignore}
      />
    </StoreProvider>,
  )
show(true)

const EVENTS = '.rbc-event, .AgendaEvent'

/** Draws until the page has events, or none. */
const drawUntil = async (hasEvents: boolean, work: () => void) => {
  const start = performance.now()
  let end = start
  work()
  // One drawing may not be enough, so this waits for change after change. If the page is already
  // as wanted, the result is 0; if nothing in `main` changes any more, it never ends.
  while ((document.querySelector(EVENTS) !== null) !== hasEvents) end = await whenDrawn(main)
  return end - start
}

window.timeCalendar = async (view) => {
  // Events still there from the view before would end the timed wait at once, with 0.
  await drawUntil(false, () => show(false))
  const buttons = [...document.querySelectorAll<HTMLElement>('.CalendarToolbar__view')]
  buttons[view]?.click()
  return drawUntil(true, () => show(true))
}
