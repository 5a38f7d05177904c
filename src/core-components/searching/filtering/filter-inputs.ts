import type angular from 'angular'
import { dequal } from 'dequal'
import { debounceTime, defer, distinctUntilChanged, map, Subject, startWith, tap } from 'rxjs'
import type { CurrentFilter, FilterConfig, ListOptions } from './filter-config'
import type { StoredOptions } from './stored-options'

const FILTER_DEBOUNCE = 200

/** What the user filters a list by: a text, and the options of the filter dialog. */
export class FilterInputs<FilterOptions extends object> {
  readonly currentFilter: CurrentFilter<FilterOptions>
  /** What the search box opens the filter dialog with. */
  readonly filterModalOptions

  constructor(
    private readonly scope: angular.IScope,
    private readonly defaults: ListOptions<FilterOptions>,
    private readonly storedOptions: StoredOptions,
    { filterTemplate, initialFilter, isDefaultFilterOptions }: FilterConfig<FilterOptions>,
  ) {
    const { filterOptions, sortOptions } = defaults
    const current = {
      sortOptions: storedOptions.read('sortOptions', sortOptions),
      filterOptions: storedOptions.read('filterOptions', filterOptions),
    }
    this.currentFilter = { filter: initialFilter || '', ...current }
    this.filterModalOptions = {
      template: filterTemplate,
      locals: { defaultFilterOptions: filterOptions, defaultSortOptions: sortOptions, ...current },
      isDefaultFilterOptions:
        isDefaultFilterOptions ?? ((options: FilterOptions) => dequal(options, filterOptions)),
    }
  }

  /** The text as it is at once, and then after every pause in typing. */
  observeText() {
    const { currentFilter, scope } = this
    const texts$ = new Subject<string>()
    const typed$ = texts$.pipe(
      debounceTime(FILTER_DEBOUNCE),
      tap((text) => {
        currentFilter.filter = text
        scope.$applyAsync()
      }),
    )
    const values$ = defer(() => typed$.pipe(startWith(currentFilter.filter))).pipe(
      // The keyboards of phones put a blank after a word that they have completed.
      map((text) => text?.trim()),
      distinctUntilChanged(),
    )
    return { values$, update: (text: string) => texts$.next(text) }
  }

  observeOptions<Name extends keyof ListOptions>(name: Name) {
    type Options = ListOptions<FilterOptions>[Name]
    const { currentFilter, filterModalOptions, defaults, storedOptions, scope } = this
    const updates$ = new Subject<Options>()
    const update = (options: Options) => {
      Object.assign(currentFilter, { [name]: options })
      Object.assign(filterModalOptions.locals, { [name]: options })
      scope.$applyAsync()
      storedOptions.write(name, options, defaults[name])
      updates$.next(options)
    }
    return { values$: defer(() => updates$.pipe(startWith(currentFilter[name]))), update }
  }
}
