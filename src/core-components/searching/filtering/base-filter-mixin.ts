import type angular from 'angular'
import type { Observable } from 'rxjs'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable, type Services } from '~/platform/services'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import { CachedFilter, DEFAULT_PAGE_SIZE } from './cached-filter'
import type { FilterConfig, ListOptions } from './filter-config'
import { FilterInputs } from './filter-inputs'
import { INFINITE_SCROLL_COMPLETE } from './infinite-scroll'
import { StoredOptions } from './stored-options'

const LOAD_MORE_DELAY = 100

type Result = readonly unknown[] | Record<string, unknown>

const NEEDS = ['$log', '$state', '$timeout', '$persistentCacheFactory'] as const

type Needs = Pick<Services, (typeof NEEDS)[number]>

/**
 * Filters, sorts and pages the lists of one legacy screen. The screen's filter service combines its
 * records with the three streams of this object, and gives every result to `updateFilter`.
 */
export class BaseFilterMixin<FilterOptions extends object = object> {
  /** Everything that ends together with the filter. */
  readonly activeSubscriptions: { unsubscribe?(): void }[] = []
  readonly config: FilterConfig<FilterOptions> & ListOptions<FilterOptions>
  readonly filterObservable: Observable<string>
  readonly filterOptionsObservable: Observable<FilterOptions>
  readonly sortOptionsObservable: Observable<ReduxListSortOptions>

  private readonly vm: Record<string, unknown>
  private readonly lists = new Map<string, CachedFilter>()
  /** The lists that are about to show a page more. */
  private readonly growing = new Set<string>()

  constructor(
    private readonly services: Needs,
    private readonly scope: angular.IScope,
    config: FilterConfig<FilterOptions>,
  ) {
    const { $log, $state, $persistentCacheFactory } = services
    const { cacheId, controllerAs, defaultSortProperty: property = '$id' } = config
    const members = scope as unknown as Record<string, object | undefined>
    const vm = config.vm ?? (controllerAs ? members[controllerAs] : undefined) ?? scope
    this.vm = vm as typeof this.vm

    if (!config.filterOptions) {
      const place = controllerAs ? `${controllerAs} with scope` : 'scope'
      $log.warn(`FilterMixinFactory: created filter with no filterOptions on ${place}`, scope)
    }
    const defaults = structuredClone({
      filterOptions: config.filterOptions ?? ({} as FilterOptions),
      sortOptions: config.sortOptions ?? { currentMethod: 'ascending', property },
    })
    const getStateName = () => $state.current.name
    const stored = new StoredOptions($persistentCacheFactory, getStateName, cacheId)
    const inputs = new FilterInputs(scope, defaults, stored, config)
    const { currentFilter, filterModalOptions } = inputs
    const { filterOptions, sortOptions } = currentFilter
    this.config = { ...config, filterOptions, sortOptions }

    if (config.enablePagination)
      Object.assign(vm, {
        hasMore: (name: string) => this.lists.get(name)?.hasMore ?? false,
        loadMore: (name: string) => this.updateRenderLimit(name),
      })
    Object.assign(config.filterVm ?? vm, { currentFilter, filterModalOptions })

    const text = inputs.observeText()
    const options = inputs.observeOptions('filterOptions')
    const order = inputs.observeOptions('sortOptions')
    this.filterObservable = text.values$
    this.filterOptionsObservable = options.values$
    this.sortOptionsObservable = order.values$
    Object.assign(config.filterScope ?? scope, {
      filterChanged: text.update,
      onFilterOptionsUpdate: options.update,
      onSortOptionsUpdate: order.update,
    })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => this.destroyFiltering())
  }

  /** Publishes an empty list; its array stays the same until the filter ends. */
  registerFilter(filterName: string) {
    const { enablePagination, pageSize } = this.config
    const pageLength = typeof pageSize === 'number' ? pageSize : DEFAULT_PAGE_SIZE
    const list = new CachedFilter(enablePagination ? pageLength : Number.POSITIVE_INFINITY)
    this.lists.set(filterName, list)
    this.vm[filterName] = list.rendered
  }

  /** Gives the function that takes the list's results; each shows in the scope's next update. */
  updateFilter(filterName: string, scope: angular.IScope) {
    // A filter that has ended no longer knows its lists, and drops what was still on its way.
    return (result: Result) => scope.$applyAsync(() => this.lists.get(filterName)?.update(result))
  }

  /** Also resolves the deferred at the first result that holds something. */
  updateFilterWithPromise(
    filterName: string,
    scope: angular.IScope,
    deferred: angular.IDeferred<void>,
  ) {
    const update = this.updateFilter(filterName, scope)
    return (result: Result) => {
      update(result)
      if (Object.keys(result).length) deferred.resolve()
    }
  }

  /** How many entries the latest result has, shown or not. */
  size(filterName: string) {
    return this.lists.get(filterName)?.filtered.length ?? 0
  }

  /** Shows one page more. */
  updateRenderLimit(filterName: string) {
    if (this.growing.has(filterName)) return
    this.growing.add(filterName)
    const { $timeout } = this.services
    const tellScrollPane = () => this.scope.$broadcast(INFINITE_SCROLL_COMPLETE)
    $timeout(LOAD_MORE_DELAY)
      .then(() => {
        this.growing.delete(filterName)
        const list = this.lists.get(filterName)
        list?.addPage()
        list?.render()
        tellScrollPane()
        return $timeout(LOAD_MORE_DELAY)
      })
      .then(tellScrollPane)
  }

  /** Shows the entry, however far down the list it stands. */
  loadOne(filterName: string, instance: unknown) {
    this.scope.$applyAsync(() => this.lists.get(filterName)?.addOne(instance))
  }

  destroyFiltering() {
    for (const subscription of this.activeSubscriptions.splice(0).toReversed())
      subscription.unsubscribe?.()
    for (const filterName of this.lists.keys()) this.vm[filterName] = null
    this.lists.clear()
  }
}

type BaseFilterMixinClass = new <FilterOptions extends object = object>(
  scope: angular.IScope,
  config: FilterConfig<FilterOptions>,
) => BaseFilterMixin<FilterOptions>

declare module '~/platform/services' {
  interface Services {
    BaseFilterMixin: BaseFilterMixinClass
  }
}

/** The class, with the services that each filter needs. */
export const buildBaseFilterMixin = injectable(
  NEEDS,
  ($log, $state, $timeout, $persistentCacheFactory): BaseFilterMixinClass => {
    const services = { $log, $state, $timeout, $persistentCacheFactory }
    return class<FilterOptions extends object> extends BaseFilterMixin<FilterOptions> {
      constructor(scope: angular.IScope, config: FilterConfig<FilterOptions>) {
        super(services, scope, config)
      }
    }
  },
)
