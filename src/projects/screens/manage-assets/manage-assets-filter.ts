/*
 * Turns an organization's assets and the records that tie assets to a project into the choices
 * shown on the page. Assets become choices, are sorted, grouped with the project's members first,
 * filtered by the chosen options and at last searched by text. On the way the members and the
 * loading mode are written to the vm in a digest. Nothing flows until the returned streams are
 * subscribed to.
 */
import type angular from 'angular'
import { catchError, combineLatest, map, type Observable, shareReplay, tap } from 'rxjs'
import { toStringStatic } from '~/assets/domain/asset'
import { LOADED, type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { getId } from '~/core-utilities/links'
import { toSearchText } from '~/core-utilities/lists'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { injectable } from '~/platform/services'
import { projectsFilterTemplate } from '~/projects/components/status-filter'
import { buildLogger } from '~/projects/logger'
import { defaultFilterOptions } from '~/projects/status-filtering'
import type { RecordCollection } from './asset-collections'
import type {
  FilteredAsset,
  ManageAssetsFilterOptions,
  ProjectMembers,
} from './project-assets-filter'

/** An asset as the page lists it: what it is called, and what it is found by. */
export interface AssetChoice extends FilteredAsset {
  label: string
  /**
   * Prepared by toSearchText(), as the typed text is, so that the two can be compared directly.
   */
  words: string
}

/**
 * What the filter writes back to its owner. Both stay undefined until their collection has given
 * its first value.
 */
export interface ManageAssetsFilterVm {
  assetProjectFilter?: ProjectMembers
  loadingMode?: LoadingMode
}

type BuildManageAssetsFilter = (
  /** The scope's member `manageAssets`. */
  vm: ManageAssetsFilterVm,
  scope: angular.IScope,
) => {
  initFiltering(
    assets: RecordCollection,
    assetProjects: RecordCollection,
  ): {
    getAssetProjectList$(): Observable<ProjectMembers>
    getFilteredList$(): Observable<readonly AssetChoice[]>
  }
  addSubscription(subscription: { unsubscribe(): void }): void
  destroyFiltering(): void
}

/**
 * Merged into Services, which gives the controller's buildFilter parameter its type.
 */
declare module '~/platform/services' {
  interface Services {
    ProjectsManageAssetsFilterMixin: BuildManageAssetsFilter
  }
}

/**
 * To begin with, assets inside and outside the project are both let through; the choice of
 * statuses comes from the shared defaults.
 */
const filterOptions: ManageAssetsFilterOptions = {
  ...defaultFilterOptions,
  showInProject: true,
  inProject: { yes: true, no: true },
}

/** Of a record of either kind. */
const toChoice = (asset: Omit<FilteredAsset, '$id'>): AssetChoice => {
  // Takes out what the later steps need, with an empty string for a missing id or label. Label
  // "Pump" with identifier "P-7" can be found by either, as both go into words.
  const { name, identifier, isDeleting } = asset
  const label = toStringStatic(asset) ?? ''
  return {
    $id: getId(asset) ?? '',
    name,
    identifier,
    isDeleting,
    label,
    words: toSearchText(`${label}\n${identifier ?? ''}`),
  }
}

const logger = buildLogger('filters')

/** Filters all assets of an organization, those of the current project first. */
export const buildManageAssetsFilter = injectable(
  ['BaseFilterMixin', 'ProjectAssetsFilterService'],
  (BaseFilterMixin, filters): BuildManageAssetsFilter =>
    (vm, scope) => {
      // Supplies the streams of sort order, options and search text that are combined below, and
      // keeps the subscriptions.
      const base = new BaseFilterMixin<ManageAssetsFilterOptions>(scope, {
        vm,
        cacheId: 'ProjectsManageAssetsFilterMixin',
        filterTemplate: projectsFilterTemplate,
        filterOptions,
        sortOptions: { currentMethod: 'ascending', property: 'name' },
      })

      return {
        initFiltering(assets, assetProjects) {
          // Used by the page and by shown$, so it is shared: the records are mapped once, and a
          // later subscriber gets the last members at once. The source is released when the last
          // one unsubscribes.
          const members$ = assetProjects.$toObservable().pipe(
            map(filters.createAssetProjectsFilter),
            tap((members) =>
              scope.$applyAsync(() => Object.assign(vm, { assetProjectFilter: members })),
            ),
            shareReplay({ bufferSize: 1, refCount: true }),
          )
          // The mode goes by the assets before any filter, so a search without hits does not turn
          // LOADED into NO_DATA.
          const choices$ = assets.$toObservable().pipe(
            map((list) => (Object.values(list) as FilteredAsset[]).map(toChoice)),
            tap(({ length }) =>
              scope.$applyAsync(() =>
                Object.assign(vm, { loadingMode: length ? LOADED : NO_DATA }),
              ),
            ),
          )
          // Each step waits for its own inputs only, so that typing sorts nothing.
          const sorted$ = combineLatest([choices$, base.sortOptionsObservable]).pipe(
            map(([choices, order]) => filters.sortAssetsOptions([...choices], order)),
          )
          // Grouping after the sorting keeps the sorted order within both groups. A change of
          // members or options runs this step again, but not the sort.
          const shown$ = combineLatest([members$, sorted$, base.filterOptionsObservable]).pipe(
            map(([members, choices, options]) =>
              filters.filterAssetsOptions(
                filters.sortByAssetProjects(choices, members),
                options,
                members,
              ),
            ),
          )
          // The error handler stands at the end of the chain, where failures of all the steps
          // before it arrive.
          const found$ = combineLatest([shown$, base.filterObservable]).pipe(
            map(([choices, text]) => {
              // Anything but a string, or a text of which nothing remains, leaves the list as it
              // is.
              const wanted = typeof text === 'string' ? toSearchText(text) : ''
              return wanted ? choices.filter(({ words }) => words.includes(wanted)) : choices
            }),
            catchError(epicErrorHandler(logger, 'filteredList$')),
          )
          return { getAssetProjectList$: () => members$, getFilteredList$: () => found$ }
        },
        addSubscription: (subscription) => void base.activeSubscriptions.push(subscription),
        destroyFiltering: () => base.destroyFiltering(),
      }
    },
)
