import { dequal } from 'dequal'
import type { ReduxListSortOptions } from '~/state/lists/list-state'

/** The registered name of the standard controller of filter dialogs. */
const FILTER_DIALOG_CONTROLLER = 'FilterDialogController'

export interface FilterModalOptionsConfig<FilterOptions> {
  /** The page template of the dialog. */
  filterTemplate: string
  /** A registered name, a class or an injection list. */
  controller?: unknown
  isDefaultFilterOptions?: (filterOptions: FilterOptions) => boolean
  filterOptions: FilterOptions
  sortOptions?: ReduxListSortOptions
}

/** The filter and sort dialog of one list. */
export class FilterModalOptions<FilterOptions = object> {
  readonly animation = 'slide-in-right'
  readonly controller: unknown
  readonly template: string
  readonly defaultFilterOptions: FilterOptions
  readonly defaultSortOptions?: ReduxListSortOptions
  readonly isDefaultFilterOptions: (filterOptions: FilterOptions) => boolean

  constructor(config: FilterModalOptionsConfig<FilterOptions>) {
    const { filterTemplate, filterOptions, sortOptions, isDefaultFilterOptions } = config
    this.controller = 'controller' in config ? config.controller : FILTER_DIALOG_CONTROLLER
    this.template = filterTemplate
    this.defaultFilterOptions = structuredClone(filterOptions)
    this.defaultSortOptions = structuredClone(sortOptions)
    this.isDefaultFilterOptions =
      isDefaultFilterOptions ?? ((current) => dequal(current, this.defaultFilterOptions))
  }

  /** What `$modal` opens the dialog with; the locals are given to its controller by name. */
  getOptions(filterOptions?: FilterOptions, sortOptions?: ReduxListSortOptions) {
    const { animation, controller, template, isDefaultFilterOptions } = this
    const { defaultFilterOptions, defaultSortOptions } = this
    return {
      animation,
      controller,
      template,
      isDefaultFilterOptions,
      locals: { defaultFilterOptions, defaultSortOptions, filterOptions, sortOptions },
    }
  }
}
