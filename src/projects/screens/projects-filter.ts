/*
 * Merges an organization's public and private projects into one list, narrows it by status and
 * name, sorts it and publishes it as filteredList. The BaseFilterMixin instance supplies the
 * filter, sort and status choices as streams, and a change in any of them or in either list
 * computes the result again. Callers start the work with initFiltering and end it with
 * destroyFiltering, which passes to the same base instance.
 */
import type angular from 'angular'
import { combineLatest, map, type Observable } from 'rxjs'
import { type LoadingViewModel, updateLoadingModeGeneric } from '~/core-components/page/view-states'
import { combineLists, filterByProperty, sortByProperty } from '~/core-utilities/lists'
import type { LiveObject } from '~/domain/realtime'
import { injectable } from '~/platform/services'
import { projectsFilterTemplate } from '~/projects/components/status-filter'
import { defaultFilterOptions } from '~/projects/status-filtering'

interface Project {
  name?: string
  status?: string
}

type ProjectList$ = Observable<LiveObject<Project> | null | undefined>

type BuildProjectsFilter = (
  /** The scope's member `selector`. */
  vm: LoadingViewModel,
  scope: angular.IScope,
  currentFilter?: string | null,
) => {
  initFiltering(publicList$: ProjectList$, privateList$: ProjectList$): void
  destroyFiltering(): void
}

declare module '~/platform/services' {
  interface Services {
    ProjectsFilterMixin: BuildProjectsFilter
  }
}

const FAILED = 'ProjectsFilterMixin.toString: error occurred while updating list contents'

/** Filters an organization's projects, the public and the private ones, by status and name. */
export const buildProjectsFilter = injectable(
  ['BaseFilterMixin', '$exceptionHandler'],
  (BaseFilterMixin, $exceptionHandler): BuildProjectsFilter =>
    (vm, scope, initialFilter) => {
      const base = new BaseFilterMixin(scope, {
        controllerAs: 'selector',
        filterTemplate: projectsFilterTemplate,
        initialFilter,
        defaultSortProperty: 'name',
        filterOptions: defaultFilterOptions,
      })
      return {
        initFiltering(publicList$, privateList$) {
          base.registerFilter('filteredList')
          // combineLatest waits for both lists, so nothing is shown until each has emitted at
          // least once, even if it emitted null.
          const lists$ = combineLatest([publicList$, privateList$])
          const filtered$ = combineLatest([
            lists$,
            base.filterOptionsObservable,
            base.sortOptionsObservable,
            base.filterObservable,
          ]).pipe(
            map(([[publicList, privateList], { status: shown }, { currentMethod }, filter]) => {
              // Spreading null or undefined gives an empty object, so a list that is absent adds
              // no projects.
              const projects = combineLists({ ...publicList }, { ...privateList }) as Project[]
              // A project without a status passes whatever is chosen; one with a status needs a
              // truthy entry under that status.
              const inStatus = projects.filter(
                ({ status }) => !status || shown[status as keyof typeof shown],
              )
              // Sorting in place is fine because filter has just made this array. Any method other
              // than "descending" sorts upwards.
              inStatus.sort(sortByProperty('name', currentMethod !== 'descending', true))
              return filterByProperty('name')(inStatus, filter)
            }),
          )
          // The loading state is fed from the unfiltered lists, so a filter that hides every
          // project does not make the organization look empty.
          base.activeSubscriptions.push(
            updateLoadingModeGeneric(
              (lists) => lists.some((list) => Boolean(list?.$size())),
              lists$,
              scope,
              vm,
            ),
            filtered$.subscribe({
              next: base.updateFilter('filteredList', scope),
              error: (error) => $exceptionHandler(error, FAILED),
            }),
          )
        },
        destroyFiltering: () => base.destroyFiltering(),
      }
    },
)
