import type angular from 'angular'
import {
  catchError,
  combineLatest,
  map,
  type Observable,
  share,
  shareReplay,
  startWith,
  tap,
} from 'rxjs'
import { projectsFilterTemplate } from '~/core-components/choosing/selectors/projects-filter-template'
import { LOADED, type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { injectable } from '~/platform/services'
import { buildLogger } from '~/projects/logger'
import { defaultFilterOptions } from '~/projects/status-filtering'
import type {
  FilteredAsset,
  ManageAssetsFilterOptions,
  ProjectMembers,
} from './project-assets-filter'

/** In ms: thousands of records come in one by one. */
const PAUSE = 250
const LOADING_PAUSE = 1000

/** An asset as the page lists it: what it is called, and what it is found by. */
export interface AssetChoice extends FilteredAsset {
  label: string
  words: string
}

export interface ManageAssetsFilterVm {
  filteredAssetList?: AssetChoice[]
  assetProjectFilter?: ProjectMembers
  loadingMode?: LoadingMode
}

type Assets = LiveObject<FilteredAsset>

type BuildManageAssetsFilter = (
  /** The scope's member `manageAssets`. */
  vm: ManageAssetsFilterVm,
  scope: angular.IScope,
) => {
  initFiltering(
    assets: Assets,
    assetProjects: LiveObject,
    /** The assets that the project has, which are known long before the records of both lists. */
    memberIds$: Observable<readonly string[]>,
  ): {
    getAssetProjectList$(): Observable<ProjectMembers>
    getFilteredList$(): Observable<readonly AssetChoice[]>
  }
  addSubscription(subscription: { unsubscribe(): void }): void
  destroyFiltering(): void
}

declare module '~/platform/services' {
  interface Services {
    ProjectsManageAssetsFilterMixin: BuildManageAssetsFilter
  }
}

const filterOptions: ManageAssetsFilterOptions = {
  ...defaultFilterOptions,
  showInProject: true,
  inProject: { yes: true, no: true },
}

const toChoice = (asset: FilteredAsset): AssetChoice => {
  const { $id, name, identifier, isDeleting } = asset
  const label = String(asset)
  return {
    $id,
    name,
    identifier,
    isDeleting,
    label,
    words: `${label}\n${identifier ?? ''}`.toLowerCase(),
  }
}

const logger = buildLogger('filters')

/** Filters all assets of an organization, those of the current project first. */
export const buildManageAssetsFilter = injectable(
  ['BaseFilterMixin', 'ProjectAssetsFilterService'],
  (BaseFilterMixin, filters): BuildManageAssetsFilter =>
    (vm, scope) => {
      const base = new BaseFilterMixin<ManageAssetsFilterOptions>(scope, {
        vm,
        cacheId: 'ProjectsManageAssetsFilterMixin',
        filterTemplate: projectsFilterTemplate,
        filterOptions,
        sortOptions: { currentMethod: 'ascending', property: 'name' },
      })
      const add = (subscription: { unsubscribe(): void }) =>
        void base.activeSubscriptions.push(subscription)

      return {
        initFiltering(assets, assetProjects, memberIds$) {
          base.registerFilter('filteredAssetList')
          const members$ = combineLatest([
            memberIds$,
            followLoaded(assetProjects, PAUSE).pipe(
              map(filters.createAssetProjectsFilter),
              startWith<ProjectMembers>({}),
            ),
          ]).pipe(
            map(([ids, known]) =>
              Object.fromEntries(ids.map((id) => [id, known[id] ?? 'pending'])),
            ),
            tap((members) =>
              scope.$applyAsync(() => Object.assign(vm, { assetProjectFilter: members })),
            ),
            shareReplay({ bufferSize: 1, refCount: true }),
          )
          const choices$ = followLoaded(assets, LOADING_PAUSE).pipe(
            map((list) => Object.values(list).map(toChoice)),
            tap(({ length }) =>
              scope.$applyAsync(() =>
                Object.assign(vm, { loadingMode: length ? LOADED : NO_DATA }),
              ),
            ),
            share(),
          )
          // Each step waits for its own inputs only, so that typing sorts nothing.
          const sorted$ = combineLatest([choices$, base.sortOptionsObservable]).pipe(
            map(([choices, order]) => filters.sortAssetsOptions([...choices], order)),
          )
          const shown$ = combineLatest([members$, sorted$, base.filterOptionsObservable]).pipe(
            map(([members, choices, options]) =>
              filters.filterAssetsOptions(
                filters.sortByAssetProjects(choices, members),
                options,
                members,
              ),
            ),
          )
          const found$ = combineLatest([shown$, base.filterObservable]).pipe(
            map(([choices, text]) => {
              const wanted = typeof text === 'string' ? text.toLowerCase() : ''
              return wanted ? choices.filter(({ words }) => words.includes(wanted)) : choices
            }),
            catchError(epicErrorHandler(logger, 'filteredList$')),
            share(),
          )
          add(found$.subscribe(base.updateFilter('filteredAssetList', scope)))
          return { getAssetProjectList$: () => members$, getFilteredList$: () => found$ }
        },
        addSubscription: add,
        destroyFiltering: () => base.destroyFiltering(),
      }
    },
)
