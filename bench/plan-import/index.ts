import type { Page } from 'playwright-core'
import type { Figure } from '../figure'
import { measureSteps, openListPage } from '../list-page'

declare global {
  interface Window {
    /** Chooses a file, and gives the longest time between two frames until its rows are there. */
    timeReading(): Promise<number>
  }
}

const measureReading = (page: Page) =>
  measureSteps(async () => [await page.evaluate(() => window.timeReading())])

export const planImportFigures: Figure[] = [
  {
    name: 'Longest frame while a plan of 5,000 rows is read, processor slowed four times',
    budget: 50,
    unit: 'ms',
    measure: () => openListPage('plan-import', measureReading, '.CsvEntry__text'),
  },
]
