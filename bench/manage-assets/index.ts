import type { Page } from 'playwright-core'
import type { Figure } from '../figure'
import { measureOpening, measureSteps, openListPage } from '../list-page'

declare global {
  interface Window {
    /** Marks the first asset, or takes its mark away, and gives the time until that shows. */
    timeMarking(): Promise<number>
    /** Gives the time until what is found shows, with the pause that the search makes first. */
    timeSearch(text: string): Promise<number>
  }
}

/** In ms: the search waits so long for the next key. */
const SEARCH_PAUSE = 200

const measureMarking = (page: Page) =>
  measureSteps(async () => [
    await page.evaluate(() => window.timeMarking()),
    await page.evaluate(() => window.timeMarking()),
  ])

const measureSearch = (page: Page) =>
  measureSteps(async () => {
    const times: number[] = []
    // Each of them finds other rows.
    for (const text of ['41', '97', '53'])
      times.push((await page.evaluate((typed) => window.timeSearch(typed), text)) - SEARCH_PAUSE)
    return times
  })

export const manageAssetsFigures: Figure[] = [
  {
    name: 'The choice among 10,000 assets that the device holds until its first rows show, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: () => openListPage('manage-assets', measureOpening),
  },
  {
    name: 'Marking one of 10,000 assets until that shows, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('manage-assets', measureMarking),
  },
  {
    name: 'A search among 10,000 assets, after the pause in typing, until they show, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('manage-assets', measureSearch),
  },
]
