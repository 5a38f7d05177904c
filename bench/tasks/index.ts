import type { Page } from 'playwright-core'
import type { Figure } from '../figure'
import { measureKeystroke, measureOpening, measureSteps, openListPage } from '../list-page'

declare global {
  interface Window {
    /** Folds or opens the first milestone, and gives the time until that shows. */
    timeFolding(): Promise<number>
    /** Gives the time until a task shows that somebody else has changed it. */
    timeChange(): Promise<number>
  }
}

/** The list draws at once what comes after a pause. */
const PAUSE = 700

const measureFolding = (page: Page) =>
  measureSteps(async () => {
    const times: number[] = []
    for (let step = 0; step < 2; step += 1) {
      await page.waitForTimeout(PAUSE)
      times.push(await page.evaluate(() => window.timeFolding()))
    }
    return times
  })

const measureChange = (page: Page) =>
  measureSteps(async () => {
    await page.waitForTimeout(PAUSE)
    return [await page.evaluate(() => window.timeChange())]
  })

export const taskFigures: Figure[] = [
  {
    name: 'The list of 5,000 tasks that the device holds until its first rows show, processor slowed four times',
    budget: 500,
    unit: 'ms',
    measure: () => openListPage('tasks', measureOpening),
  },
  {
    name: "Somebody else's change to one of 5,000 tasks until that shows, processor slowed four times",
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('tasks', measureChange),
  },
  {
    name: 'A filter keystroke on 5,000 tasks until they show, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('tasks', measureKeystroke),
  },
  {
    name: 'Folding a milestone among 5,000 tasks until that shows, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('tasks', measureFolding),
  },
]
