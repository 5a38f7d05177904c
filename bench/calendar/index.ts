import type { Page } from 'playwright-core'
import type { Figure } from '../figure'
import { measureSteps, openListPage } from '../list-page'

declare global {
  interface Window {
    /** Gives the time until the events of a month show in one of the four views. */
    timeCalendar(view: number): Promise<number>
  }
}

const VIEWS = ['month', 'week', 'day', 'agenda']
/** What is done after drawing is over. */
const PAUSE = 300

const measureViews = (page: Page) =>
  measureSteps(async () => {
    const times: number[] = []
    for (const view of VIEWS.keys()) {
      await page.waitForTimeout(PAUSE)
      times.push(await page.evaluate((at) => window.timeCalendar(at), view))
    }
    return times
  })

export const calendarFigures: Figure[] = [
  {
    name: 'The 2,000 events of a month until they show, in the slowest view, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: () => openListPage('calendar', measureViews, '.rbc-event'),
  },
]
