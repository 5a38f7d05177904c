import { Observable } from 'rxjs'
import { NO_PAGE, type PagePresence } from '~/platform/pages/page-presence'
import type { RootState } from '~/state/root-state'

/**
 * The states of the store as the components of one page get them. They bring the page with them, so
 * that what a component makes of them can sleep while the page is hidden.
 */
export class StatesOnPage extends Observable<RootState> {
  constructor(
    state$: Observable<RootState>,
    readonly page: PagePresence,
  ) {
    super((subscriber) => state$.subscribe(subscriber))
  }
}

/** States that came another way belong to no page. */
export const pageOf = (state$: Observable<RootState>) =>
  state$ instanceof StatesOnPage ? state$.page : NO_PAGE
