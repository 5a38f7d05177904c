/*
 * Measures filtering and scrolling in a list of 5,000 rows, on a page that is built for it and
 * opened anew for each figure.
 */
import type { Page } from 'playwright-core'
import type { Figure } from '../figure'
import { measureKeystroke, measureSteps, openListPage } from '../list-page'

declare global {
  interface Window {
    /** Scrolls the rows by so many px a frame, and gives the length of each frame. */
    scrollThrough(distance: number, frames: number): Promise<number[]>
  }
}

/**
 * Each round moves 80 px a frame for 240 frames, about 19,200 px. The page goes back to the top
 * first, so rounds can be compared frame by frame.
 */
const measureScrolling = (page: Page) =>
  measureSteps(() => page.evaluate(() => window.scrollThrough(80, 240)))

export const longListFigures: Figure[] = [
  {
    name: 'A filter keystroke on 5,000 rows until they show, processor slowed four times',
    budget: 100,
    unit: 'ms',
    measure: () => openListPage('long-list', measureKeystroke),
  },
  {
    name: 'Longest frame while 5,000 rows scroll, processor slowed four times',
    budget: 50,
    unit: 'ms',
    measure: () => openListPage('long-list', measureScrolling),
  },
]
