/*
 * Turns a live list of forms into what a page shows. Forms flow through two steps, sorting and
 * then searching, and the result goes to filteredList on the view model. The base filter supplies
 * the sort order and the search text, and holds the subscriptions. Nothing flows until
 * initFiltering is called with a list.
 */
import type angular from 'angular'
import { catchError, combineLatest, map, type Observable, shareReplay } from 'rxjs'
import {
  type LoadingViewModel,
  toldWith,
  updateLoadingMode,
} from '~/core-components/page/view-states'
import { sortByProperty, toSearchText } from '~/core-utilities/lists'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import type { Services } from '~/platform/services'

/** A form, or the entry that names it in its organization's list. */
interface TitledForm {
  $id: string
  title?: string | null
}

export interface FormFilterViewModel<Form> extends LoadingViewModel {
  filteredList?: readonly Form[]
}

const LIST = 'filteredList'
const PAGE_SIZE = 30
/** In ms: how often the list follows what others do to the forms. */
const PAUSE = 500

interface Options<Form> {
  vm: FormFilterViewModel<Form>
  scope: angular.IScope
  initialFilter?: string | null
  logger: Logger
}

/**
 * A form without a title counts as one with an empty title, so only an empty search finds it.
 */
const titleOf = ({ title }: TitledForm) => title ?? ''

/** Sorts an organization's forms by title, finds them by it, and shows them page by page. */
export function buildFormFilter<Form extends TitledForm>(
  BaseFilterMixin: Services['BaseFilterMixin'],
  { vm, scope, initialFilter, logger }: Options<Form>,
) {
  const base = new BaseFilterMixin(scope, {
    vm,
    initialFilter,
    defaultSortProperty: 'title',
    filterOptions: {},
    enablePagination: true,
    pageSize: PAGE_SIZE,
  })
  // Callers' subscriptions join the filter's own in one list.
  const addSubscription = (subscription: { unsubscribe(): void }) =>
    void base.activeSubscriptions.push(subscription)

  const follow = (forms$: Observable<readonly Form[]>) => {
    base.registerFilter(LIST)
    // Sorts again when the forms or the order change. The copy is needed because sort works in
    // place and would reorder the array that came in. Any method but 'descending' sorts upwards.
    const sorted$ = combineLatest([forms$, base.sortOptionsObservable]).pipe(
      map(([forms, { currentMethod }]) =>
        [...forms].sort(sortByProperty('title', currentMethod !== 'descending', true)),
      ),
      shareReplay({ bufferSize: 1, refCount: true }),
    )
    // Searching keeps the sorted order, and a new text does not sort again.
    const found$ = combineLatest([sorted$, base.filterObservable]).pipe(
      map(([forms, text]) => {
        // Both sides are converted alike, so 'REPORT' finds 'Near miss report'. An empty text is
        // part of every title and keeps them all.
        const sought = toSearchText(text)
        return forms.filter((form) => toSearchText(titleOf(form)).includes(sought))
      }),
      catchError(epicErrorHandler(logger, 'filteredList$')),
      shareReplay({ bufferSize: 1, refCount: true }),
    )
    // Each stream has two users, which is why both are shared: otherwise every user would sort or
    // search for itself.
    addSubscription(updateLoadingMode(toldWith(sorted$, found$), scope, vm))
    addSubscription(found$.subscribe(base.updateFilter(LIST, scope)))
  }

  return {
    size: () => base.size(LIST),
    updateLimit: () => base.updateRenderLimit(LIST),
    initFiltering: (list: LiveObject<Form>) =>
      follow(followLoaded(list, PAUSE).pipe(map(childrenOf))),
    addSubscription,
    destroyFiltering: () => base.destroyFiltering(),
  }
}
