import type angular from 'angular'
import { blurSearchField } from '~/core-components/searching/search-fields'
import { isRecord } from '~/core-utilities/is-record'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import { SortMethod } from '~/state/sort-method'

/** Groups of options that are on or off, and single values. */
export type FilterOptions = Record<string, unknown>

type Group = Record<string, boolean>

export interface FilterDialogResult {
  filterOptions: FilterOptions
  /** Only from lists that can be sorted. */
  sortOptions?: ReduxListSortOptions
}

const { ASCENDING, DESCENDING } = SortMethod

const SORT_ICONS = new Map<unknown, string>([
  [ASCENDING.name, 'ion-android-arrow-down'],
  [DESCENDING.name, 'ion-android-arrow-up'],
])

/** Edits copies of a list's filter and sort options; templates bind to it as `filterDialog`. */
export class FilterDialogController {
  static $inject = [
    '$modal',
    '$scope',
    'defaultFilterOptions',
    'defaultSortOptions',
    'filterOptions',
    'sortOptions',
  ]

  readonly SORT_METHODS = SortMethod
  filterOptions: FilterOptions
  sortOptions?: ReduxListSortOptions
  /** The "All" box of each group. */
  readonly showAll: Group = {}
  /** The options of each group, as they were when the dialog opened. */
  private readonly keys: Record<string, string[]>

  constructor(
    private readonly $modal: ModalHandle,
    $scope: angular.IScope,
    private readonly defaultFilterOptions: FilterOptions,
    private readonly defaultSortOptions: ReduxListSortOptions | undefined,
    filterOptions: FilterOptions,
    sortOptions?: ReduxListSortOptions,
  ) {
    this.filterOptions = structuredClone(filterOptions)
    this.sortOptions = structuredClone(sortOptions)
    const groups = Object.entries(filterOptions).filter(([, value]) => isRecord(value))
    this.keys = Object.fromEntries(
      groups.map(([name, group]) => [name, Object.keys(group as Group)]),
    )

    Object.assign($scope, { filterDialog: this })
    for (const name of Object.keys(this.keys))
      $scope.$watch(
        () => this.isAllOn(name),
        (isAllOn) => {
          this.showAll[name] = isAllOn
        },
      )
    $scope.$on(VIEW_EVENTS.MODAL_HIDDEN, blurSearchField)
  }

  /** How many options of the group are on. */
  checked(group: string) {
    const options = this.filterOptions[group] as Group | undefined
    return this.keysOf(group).filter((key) => options?.[key]).length
  }

  /** Turns the whole group on, or off when it is on already and that is not forced. */
  toggleAll(group: string, forceAll = false) {
    const isOn = forceAll || !this.isAllOn(group)
    const options = this.filterOptions[group] as Group
    for (const key of this.keysOf(group)) options[key] = isOn
    if (!forceAll) this.showAll[group] = this.isAllOn(group)
  }

  /** Sorts by another property, or turns to the next way of sorting by the same. */
  updateSort(property: string) {
    if (!this.defaultSortOptions) return
    const { property: current, currentMethod } = this.sortOptions ?? {}
    const method = property === current ? SortMethod.valueOf(currentMethod)?.next : undefined
    this.sortOptions = { currentMethod: method ?? ASCENDING.name, property }
  }

  getSortIconClass(property: string) {
    if (!this.defaultSortOptions) return undefined
    const { property: current, currentMethod } = this.sortOptions ?? {}
    return (property === current && SORT_ICONS.get(currentMethod)) || ''
  }

  /** Back to the list's defaults. The list itself changes only with `submitData`. */
  reset() {
    this.filterOptions = structuredClone(this.defaultFilterOptions)
    if (this.defaultSortOptions) this.sortOptions = structuredClone(this.defaultSortOptions)
  }

  submitData() {
    const { filterOptions, sortOptions, defaultSortOptions } = this
    this.$modal.hide<FilterDialogResult>(
      defaultSortOptions ? { filterOptions, sortOptions } : { filterOptions },
    )
  }

  cancelModal() {
    this.$modal.cancel()
  }

  protected keysOf(group: string): readonly string[] {
    return this.keys[group] ?? []
  }

  private isAllOn(group: string) {
    const count = this.checked(group)
    return count > 0 && count === this.keysOf(group).length
  }
}
