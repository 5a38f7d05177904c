import { createContext } from 'react'
import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  map,
  type Observable,
  of,
} from 'rxjs'

/** Tells whatever is drawn in a page whether the page is on screen, and hears from it whether the page may go. */
export interface PagePresence {
  readonly isOnScreen$: Observable<boolean>
  /** The page is kept alive for as long as that is so. Gives what ends it. */
  keepWhile(isNeeded: () => boolean): () => void
}

/** What stands outside of all pages, such as a dialog, is on screen as long as it is there. */
export const NO_PAGE: PagePresence = { isOnScreen$: of(true), keepWhile: () => () => {} }

export const PresenceContext = createContext(NO_PAGE)

/** Of a page that comes and goes, within the page around it. One that is being built is coming. */
export class ComingAndGoing implements PagePresence {
  private readonly isShown$ = new BehaviorSubject(true)
  private readonly needs = new Set<() => boolean>()
  readonly isOnScreen$: Observable<boolean>
  /** Call it when the page goes for good. */
  readonly end: () => void

  constructor(around: PagePresence = NO_PAGE) {
    this.isOnScreen$ = combineLatest([around.isOnScreen$, this.isShown$]).pipe(
      map(([isAroundShown, isShown]) => isAroundShown && isShown),
      distinctUntilChanged(),
    )
    this.end = around.keepWhile(() => this.isNeeded())
  }

  keepWhile(isNeeded: () => boolean) {
    this.needs.add(isNeeded)
    return () => void this.needs.delete(isNeeded)
  }

  isNeeded() {
    return [...this.needs].some((isNeeded) => isNeeded())
  }

  show(isShown: boolean) {
    this.isShown$.next(isShown)
  }
}
