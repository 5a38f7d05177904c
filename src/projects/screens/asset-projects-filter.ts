import type angular from 'angular'
import { catchError, combineLatest, map } from 'rxjs'
import { LOADED, type LoadingMode, NO_DATA } from '~/core-components/page/view-states'
import { sortByPropertyAccessor, toSearchText } from '~/core-utilities/lists'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { InstanceNamed } from '~/domain/entities'
import { childrenOf, type LiveObject } from '~/domain/realtime'
import { followLoaded } from '~/domain/realtime/follow-loaded'
import { injectable } from '~/platform/services'
import { projectsFilterTemplate } from '~/projects/components/status-filter'
import { buildLogger } from '~/projects/logger'
import {
  type AssetProjectFilter,
  defaultFilterOptions,
  defaultSortOptions,
} from '~/projects/store/asset-project-filter'

type AssetProject = Pick<InstanceNamed<'AssetProjectDomain'>, 'status'> & {
  isDeleting?: boolean
  asset?: { identifier?: string | null } | null
}

interface AssetProjectsFilterVm {
  filteredList?: unknown
  loadingMode?: LoadingMode
}

type BuildAssetProjectsFilter = (
  /** The scope's member `assetProjectsList`. */
  vm: AssetProjectsFilterVm,
  scope: angular.IScope,
) => {
  /** Shows what is no live list as it is. */
  initFiltering(list: unknown): void
  size(name: string): number
  updateLimit(name: string): void
  destroyFiltering(): void
}

declare module '~/platform/services' {
  interface Services {
    ProjectsAssetProjectsFilterMixin: BuildAssetProjectsFilter
  }
}

const logger = buildLogger('filters')

const isLive = (list: unknown): list is LiveObject<AssetProject> =>
  typeof (list as LiveObject | null)?.$toObservable === 'function'

/** A record that cannot be judged ends the list, and leaves those before it. */
function filterByStatus(list: LiveObject<AssetProject>, { status: shown }: AssetProjectFilter) {
  const passed: AssetProject[] = []
  try {
    for (const record of childrenOf(list)) {
      const { status, isDeleting } = record
      if (!isDeleting && (!status || shown[status as keyof typeof shown])) passed.push(record)
    }
  } catch (err) {
    logger.error({ err }, 'An asset of the project could not be filtered')
  }
  return passed
}

const find = (records: AssetProject[], text: string) => {
  const wanted = typeof text === 'string' ? toSearchText(text) : ''
  return records.filter((record) =>
    [String(record), record.asset?.identifier].some(
      (own) => own && toSearchText(own).includes(wanted),
    ),
  )
}

/** Filters the assets of a project by status and text, and shows them in pages. */
export const buildAssetProjectsFilter = injectable(
  ['BaseFilterMixin'],
  (BaseFilterMixin): BuildAssetProjectsFilter =>
    (vm, scope) => {
      const base = new BaseFilterMixin<AssetProjectFilter>(scope, {
        vm,
        cacheId: 'ProjectsAssetProjectsFilterMixin',
        filterTemplate: projectsFilterTemplate,
        filterOptions: defaultFilterOptions,
        sortOptions: defaultSortOptions,
        enablePagination: true,
      })
      const follow = (list: LiveObject<AssetProject>) =>
        combineLatest([
          followLoaded(list, 1000),
          base.filterOptionsObservable,
          base.sortOptionsObservable,
          base.filterObservable,
        ]).pipe(
          map(([records, options, { currentMethod }, text]) => {
            const isAscending = currentMethod !== 'descending'
            const mode = records.$size() ? LOADED : NO_DATA
            scope.$applyAsync(() => Object.assign(vm, { loadingMode: mode }))
            return find(
              filterByStatus(records, options).sort(
                sortByPropertyAccessor(String, isAscending, true),
              ),
              text,
            )
          }),
          catchError(epicErrorHandler(logger, 'filteredList$')),
        )

      return {
        initFiltering(list) {
          if (!isLive(list)) {
            vm.filteredList = list
            return
          }
          base.registerFilter('filteredList')
          base.activeSubscriptions.push(
            follow(list).subscribe(base.updateFilter('filteredList', scope)),
          )
        },
        size: (name) => base.size(name),
        updateLimit: (name) => base.updateRenderLimit(name),
        destroyFiltering: () => base.destroyFiltering(),
      }
    },
)
