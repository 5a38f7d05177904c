/*
 * Draws the whole view and checks the list that opens from a day with too much work, and the days
 * shown around a change of clocks. The test page has no real layout, so openMonth supplies the
 * sizes and the resize observer that the widget reads.
 */
import { expect, it, vi } from 'vitest'
import { convertTasks } from '~/calendar/calendar-events'
import { click, find, openPage, pass, press, settle } from '~/core-components/test-components'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { ViewMode } from '~/state/view-mode'
import { OrgCalendarView } from './org-calendar-view'

const { draw } = openPage()

/** A month with a day that has no room for all its work; gives what changes the page's height. */
async function openMonth(date = new Date(2027, 2, 3)) {
  const box = new DOMRect(0, 0, 100, 100)
  // The month needs a height to work out how many events fit into a day; three on one day are too
  // many for this one.
  const height = vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(600)
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(box)
  const observers: (() => void)[] = []
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(readonly tell: () => void) {
        observers.push(tell)
      }
      /**
       * Like the real observer, it reports once as soon as it begins to watch.
       */
      observe = () => this.tell()
      disconnect() {}
    },
  )
  const task = { collection: 'tasks', name: 'Weld', status: 'pending', scheduled: date.getTime() }
  await draw(
    <StoreProvider store={buildTestStore(() => ({ model: {} }), []) as never}>
      <OrgCalendarView
        mode={ViewMode.SUCCESS}
        events={convertTasks(['a', 'b', 'c'].map((id) => ({ ...task, id }) as never))}
        date={date}
        breadcrumbPath={[]}
        onNavigate={() => {}}
        onRetry={() => {}}
        onSelectEvent={() => {}}
      />
    </StoreProvider>,
  )
  // The new height is set before the observers are told, since they read it when they are called.
  return (pixels: number) => {
    height.mockReturnValue(pixels)
    return settle(() => observers.forEach((tell) => void tell()))
  }
}
const isOpen = () => document.querySelector('.rbc-overlay') !== null

it('the list of a full day takes the keys, and gives them back', async () => {
  await openMonth()
  const more = find('.rbc-show-more')
  // The button needs the focus before the click, so that there is a place to give it back to.
  more.focus()
  await click(more)
  await pass(50)
  expect(find('.rbc-overlay').contains(document.activeElement)).toBe(true)
  await press(document.body, 'Escape')
  expect([isOpen(), document.activeElement]).toEqual([false, more])
})

it('the list of a full day opens in sight', async () => {
  await openMonth()
  // Replaces the box set by openMonth, so it has to come after it. A list measured at -153 and
  // moved by 161 begins at 8, within the page.
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(
    new DOMRect(-153, 0, 320, 184),
  )
  await click('.rbc-show-more')
  await pass(50)
  expect(find('.rbc-overlay').style.left).toBe('161px')
})

it('the list of a full day goes with its page', async () => {
  const resize = await openMonth()
  await click('.rbc-show-more')
  expect(isOpen()).toBe(true)
  // A height of 0 is what a page that is not displayed would report.
  await resize(0)
  expect(isOpen()).toBe(false)
})

it('no day is lost or doubled where the clocks go forward at midnight', async () => {
  vi.stubEnv('TZ', 'America/Santiago')
  // In Santiago 5 September 2027 has no midnight: it begins at one o'clock. The grid holds five
  // whole weeks, 3 + 30 + 2 days, and a step of 24 hours could repeat or skip one.
  await openMonth(new Date(2027, 8, 4, 12))
  const days = [...document.querySelectorAll('.rbc-date-cell')].map((cell) => cell.textContent)
  const september = Array.from({ length: 30 }, (_, at) => String(at + 1).padStart(2, '0'))
  expect(days).toEqual(['29', '30', '31', ...september, '01', '02'])
  // The buttons stand in the order month, week, day, agenda.
  await click('.CalendarToolbar__view:nth-child(2)')
  expect(find('.CalendarToolbar__label').textContent).toBe('August 29 – September 04')
  await click('.CalendarToolbar__view:nth-child(4)')
  const listed = [...document.querySelectorAll('.Agenda__day')].map((day) => day.textContent)
  // The three tasks share one day, so there is a single heading.
  expect(listed).toHaveLength(1)
  vi.unstubAllEnvs()
})
