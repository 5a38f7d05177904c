/*
 * Builds the live, searchable tag lists behind two pages. Streams of tags come in from a
 * controller, are ordered, joined with the search text and written to the view model along with
 * the loading mode. Both exported builders rest on buildTagFilter, whose show does the last part,
 * and differ in what they pass to it: one list sorted by name, or the tags that fit a record, in
 * the chosen order with the borne ones first. No stream of tags is subscribed before the
 * controller calls initFiltering.
 */
import type angular from 'angular'
import { catchError, combineLatest, map, type Observable, shareReplay } from 'rxjs'
import {
  type LoadingViewModel,
  toldWith,
  updateLoadingMode,
} from '~/core-components/page/view-states'
import { filterWithToString, sortByProperty } from '~/core-utilities/lists'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { buildLogger } from '~/data-tags/logger'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import { injectable, type Services } from '~/platform/services'
import {
  type DataTag,
  type DataTagLink,
  DataTagsFilterService,
  type TagLinksFilter,
} from './tag-lists'

const { createTagLinksFilter, sortByTagLinks, sortDataTagsOptions } = DataTagsFilterService

/**
 * Has to match the property in TagListViewModel, as the found tags are put there by this name.
 */
const LIST = 'filteredList'
const PAGE_SIZE = 30

const logger = buildLogger('filters')

interface TagListViewModel extends LoadingViewModel {
  filteredList?: readonly DataTag[]
}

/**
 * Lets several subscribers use one run of the source and gives a late one the last value. The
 * source is left when the last subscriber goes.
 */
const share = <Value>(values$: Observable<Value>) =>
  values$.pipe(shareReplay({ bufferSize: 1, refCount: true }))

/** Finds tags by their names, and shows them page by page. */
function buildTagFilter(
  BaseFilterMixin: Services['BaseFilterMixin'],
  vm: TagListViewModel,
  scope: angular.IScope,
) {
  const base = new BaseFilterMixin(scope, {
    vm,
    defaultSortProperty: 'name',
    filterOptions: {},
    enablePagination: true,
    pageSize: PAGE_SIZE,
  })
  // Here void drops the new length that push returns.
  const addSubscription = (subscription: { unsubscribe(): void }) =>
    void base.activeSubscriptions.push(subscription)
  return {
    base,
    /** The placeholder is that of the screen. */
    show(all$: Observable<DataTag[]>, tags$ = all$, usePlaceholder = false) {
      // A new list and a new search text both start the search again. The result is shared because
      // two subscriptions below need it, one for the loading mode and one for the list.
      const found$ = share(
        combineLatest([tags$, base.filterObservable]).pipe(
          map(([tags, text]) => filterWithToString(tags, text)),
          catchError(epicErrorHandler(logger, 'filteredList$')),
        ),
      )
      base.registerFilter(LIST)
      addSubscription(updateLoadingMode(toldWith(all$, found$), scope, vm, usePlaceholder))
      addSubscription(found$.subscribe(base.updateFilter(LIST, scope)))
    },
    operations: {
      size: () => base.size(LIST),
      updateLimit: () => base.updateRenderLimit(LIST),
      addSubscription,
      destroyFiltering: () => base.destroyFiltering(),
    },
  }
}

type FilterOperations = ReturnType<typeof buildTagFilter>['operations']

type BuildManageFilter = (
  vm: TagListViewModel,
  scope: angular.IScope,
) => FilterOperations & { initFiltering(list$: Observable<LiveObject<DataTag>>): void }

/** Of the page that lists the tags of an organization. */
export const buildDataTagsManageFilter = injectable(
  ['BaseFilterMixin'],
  (BaseFilterMixin): BuildManageFilter =>
    (vm, scope) => {
      const { show, operations } = buildTagFilter(BaseFilterMixin, vm, scope)
      return {
        ...operations,
        // This page shows the whole list, so show gets a single stream, which serves both as all$
        // and as tags$.
        initFiltering(list$) {
          show(
            share(
              list$.pipe(map((list) => childrenOf(list).sort(sortByProperty('name', true, true)))),
            ),
          )
        },
      }
    },
)

interface TaggableLists {
  tags$: Observable<LiveObject<DataTag>>
  links$: Observable<LiveObject<DataTagLink>>
  /** Of the record that is tagged. */
  collection: string
}

type BuildTaggedFilter = (
  vm: TagListViewModel,
  scope: angular.IScope,
) => FilterOperations & {
  initFiltering(lists: TaggableLists): { getTagLinksFilter$(): Observable<TagLinksFilter> }
}

/** Of the page on which a record gets its tags. */
export const buildDataTagsManageTaggedFilter = injectable(
  ['BaseFilterMixin'],
  (BaseFilterMixin): BuildTaggedFilter =>
    (vm, scope) => {
      const { base, show, operations } = buildTagFilter(BaseFilterMixin, vm, scope)
      return {
        ...operations,
        initFiltering({ tags$, links$, collection }) {
          const all$ = share(tags$.pipe(map(childrenOf)))
          // Used twice, for the order here and by the caller through getTagLinksFilter$, so it is
          // shared to build the lookup once per change.
          const tagLinks$ = share(links$.pipe(map(createTagLinksFilter)))
          const ordered$ = combineLatest([all$, base.sortOptionsObservable, tagLinks$]).pipe(
            map(([tags, order, links]) => {
              // A tag without appliesTo fits every record; one that applies to projects alone is
              // not offered for an asset. The filter also makes a new array, so the sorting below
              // can work in place without touching the list that all$ shares.
              const fitting = tags.filter(
                ({ appliesTo }) => !appliesTo || appliesTo.includes(collection),
              )
              // Sorting comes first, because the split by links keeps the given order within its
              // two groups. The other way round, the borne tags would be mixed in again.
              return sortByTagLinks(sortDataTagsOptions(fitting, order), links)
            }),
          )
          show(all$, ordered$, true)
          return { getTagLinksFilter$: () => tagLinks$ }
        },
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    DataTagsManageFilter: BuildManageFilter
    DataTagsManageTaggedFilter: BuildTaggedFilter
  }
}
