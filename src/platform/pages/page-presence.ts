import { createContext } from 'react'
import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  map,
  type Observable,
  of,
} from 'rxjs'

/** Tells whatever is drawn in a page whether the page is on screen. */
export interface PagePresence {
  readonly isOnScreen$: Observable<boolean>
}

/** What stands outside of all pages, such as a dialog, is on screen as long as it is there. */
export const NO_PAGE: PagePresence = { isOnScreen$: of(true) }

export const PresenceContext = createContext(NO_PAGE)

/** Of a page that comes and goes, within the page around it. One that is being built is coming. */
export class ComingAndGoing implements PagePresence {
  private readonly isShown$ = new BehaviorSubject(true)
  readonly isOnScreen$: Observable<boolean>

  constructor(around: PagePresence = NO_PAGE) {
    this.isOnScreen$ = combineLatest([around.isOnScreen$, this.isShown$]).pipe(
      map(([isAroundShown, isShown]) => isAroundShown && isShown),
      distinctUntilChanged(),
    )
  }

  show(isShown: boolean) {
    this.isShown$.next(isShown)
  }
}
