/*
 * Feeds the list of a picker to its view model, sorted and filtered by display text. A live list
 * runs through two streams: `sorted$` reads and orders the texts when the items or the sort order
 * change, and `filtered$` narrows that result when the filter changes. Any other list is put in
 * place once, without sorting or filter. The base mixin supplies the filter and sort streams and
 * keeps the subscriptions.
 */
import type angular from 'angular'
import { catchError, combineLatest, map, shareReplay } from 'rxjs'
import { buildLogger } from '~/core-components/logger'
import {
  LOADED,
  type LoadingViewModel,
  NO_DATA,
  toldWith,
  updateLoadingMode,
} from '~/core-components/page/view-states'
import { buildFilterTemplate } from '~/core-components/searching/filter-dialogs'
import { naturalCompare, toSearchText } from '~/core-utilities/lists'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { injectable } from '~/platform/services'

/** In ms: how often the list follows its changes. */
const PAUSE = 1000

const logger = buildLogger('selectors')

interface SelectorViewModel extends LoadingViewModel {
  filteredList?: unknown
}

interface SelectorFilter {
  /** A list that is not live is shown as it is. */
  initFiltering(list: unknown): void
  destroyFiltering(): void
}

type BuildSelectorFilter = (
  /** The scope's member `selector`. */
  vm: SelectorViewModel,
  scope: angular.IScope,
  /** The method of the items that gives their display text. */
  displayMethod: string,
  currentFilter?: string | null,
) => SelectorFilter

declare module '~/platform/services' {
  interface Services {
    SelectorFilterMixin: BuildSelectorFilter
  }
}

/**
 * The optional access makes null and undefined count as not live.
 */
const isLive = (list: unknown): list is LiveObject =>
  typeof (list as Partial<LiveObject> | null)?.$toObservable === 'function'

/** The text is asked for once a change of the list, and not at every comparison and keystroke. */
function withTexts(items: unknown[], displayMethod: string) {
  // A missing item, a missing method or a result that is no string reads as an empty text, so that
  // one odd entry cannot break the sorting of the whole list.
  const readText = (item: unknown) => {
    const methods = item as Record<string, (() => unknown) | undefined> | null | undefined
    const text = methods?.[displayMethod]?.()
    return typeof text === 'string' ? text : ''
  }
  return items.map((item) => ({ item, text: toSearchText(readText(item)) }))
}

/** Filters the list of a picker by the texts that its items show. */
export const buildSelectorFilterMixin = injectable(
  ['BaseFilterMixin'],
  (BaseFilterMixin): BuildSelectorFilter =>
    (vm, scope, displayMethod, initialFilter) => {
      const base = new BaseFilterMixin(scope, {
        controllerAs: 'selector',
        filterTemplate: buildFilterTemplate(),
        initialFilter,
        defaultSortProperty: 'name',
        filterOptions: {},
        enablePagination: true,
        pageSize: 30,
      })

      const initFiltering = (list: unknown) => {
        if (!isLive(list)) {
          vm.filteredList = list
          // Null counts as empty here: it becomes `{}`, which has no keys, and so gives `NO_DATA`.
          vm.loadingMode = Object.keys(list ?? {}).length ? LOADED : NO_DATA
          return
        }
        base.registerFilter('filteredList')
        // Any method but 'descending' sorts upwards. The result is shared because both `filtered$`
        // and the loading mode listen to it; without that, each would follow and sort the list for
        // itself.
        const sorted$ = combineLatest([followLoaded(list, PAUSE), base.sortOptionsObservable]).pipe(
          map(([items, { currentMethod }]) =>
            withTexts(childrenOf(items), displayMethod).sort((a, b) =>
              naturalCompare(a.text, b.text, currentMethod !== 'descending'),
            ),
          ),
          catchError(epicErrorHandler(logger, 'filteredList$')),
          shareReplay({ bufferSize: 1, refCount: true }),
        )
        const filtered$ = combineLatest([sorted$, base.filterObservable]).pipe(
          map(([sorted, filter]) => {
            // Both sides pass through `toSearchText`, so they compare alike: 'SITE 1' finds 'Site
            // 1' and 'site 10', but not 'Site 2'. Filtering keeps the order of `sorted`, and the
            // texts are stripped off again at the end.
            const sought = toSearchText(filter)
            return sorted.filter(({ text }) => text.includes(sought)).map(({ item }) => item)
          }),
          shareReplay({ bufferSize: 1, refCount: true }),
        )
        base.activeSubscriptions.push(
          updateLoadingMode(toldWith(sorted$, filtered$), scope, vm),
          filtered$.subscribe(base.updateFilter('filteredList', scope)),
        )
      }
      // The arrow function calls the method on `base`, so it keeps its `this` when the caller
      // passes it around.
      return { initFiltering, destroyFiltering: () => base.destroyFiltering() }
    },
)
