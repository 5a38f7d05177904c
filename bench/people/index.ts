import type { Page } from 'playwright-core'
import type { Figure } from '../figure'
import { measureKeystroke, measureSteps, openListPage } from '../list-page'

declare global {
  interface Window {
    /** Gives the time that the page takes to show its first rows. */
    timeOpening(): Promise<number>
  }
}

const measureOpening = (page: Page) =>
  measureSteps(async () => [await page.evaluate(() => window.timeOpening())])

export const peopleFigures: Figure[] = [
  {
    name: 'The page of 5,000 people that the device holds until its first rows show, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: () => openListPage('people', measureOpening),
  },
  {
    name: 'A filter keystroke on 5,000 people until they show, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('people', measureKeystroke),
  },
]
