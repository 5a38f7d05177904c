/*
 * Each figure opens the people page through its own call of openListPage, and leaves the timing to
 * a routine that the tasks page uses too.
 */
import type { Figure } from '../figure'
import { measureKeystroke, measureOpening, openListPage } from '../list-page'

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
