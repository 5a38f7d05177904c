/*
 * Holds the state of a legacy list's search box and carries changes between the list's model, its
 * callbacks and the filter dialog. Typed text goes straight to `onChange`. A dialog's result is
 * merged into the model, then reported, and then compared with the defaults to set the mark that
 * the template shows.
 */
import type angular from 'angular'
import { dequal } from 'dequal'
import type { FilterDialogResult } from '~/core-components/searching/filter-dialogs'
import type { CurrentFilter, FilterInputs } from '~/core-components/searching/filtering'
import type { ModalService } from '~/state/modals/legacy/modal-service'
import { beginAtTop } from './begin-at-top'

const PULSE = 1000

type DialogOptions = FilterInputs<object>['filterModalOptions'] & {
  controller?: string
  animation?: string
}

/** An expression of the template that gives the function to call. */
type Callback<Value> = () => ((value: Value) => void) | undefined

/** The search box of a legacy list, in its template `searchBox`. */
export class SearchBoxController {
  /**
   * The order must be that of the constructor's parameters.
   */
  static $inject = ['$scope', '$timeout', '$modal', '$element']

  model?: Partial<CurrentFilter>
  filterModalOptions?: DialogOptions
  collapse?: boolean
  onChange!: Callback<string | undefined>
  onFilterOptionsUpdate!: Callback<object>
  onSortOptionsUpdate!: Callback<object | undefined>
  searchOnlyText?: string
  lockedOpenDesktop?: string
  allowsFilterOptions?: string

  searchOnly = false
  /** The list is filtered or sorted otherwise than by default. */
  notDefaultOptions = false
  /** For a moment after the options have come back to the defaults. */
  defaultOptionsPulse = false

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $timeout: angular.ITimeoutService,
    private readonly $modal: ModalService,
    private readonly $element: JQLite,
  ) {}

  /**
   * Bindings are ready here. Without the `search-only` attribute the box is for searching only;
   * any text but 'true' turns that off.
   */
  $onInit() {
    const { searchOnlyText = 'true' } = this
    this.searchOnly = searchOnlyText === 'true'
    if (this.searchOnly) this.collapse = true
    // Compares by identity, so it runs for a new options object and not for changes within one.
    this.$scope.$watch(
      () => this.filterModalOptions,
      (options) => options && this.markOptions(options),
    )
  }

  toggleCollapse() {
    this.collapse = !this.collapse
  }

  reportText() {
    // The callback is called twice over: the first call evaluates the template's expression, the
    // second passes the text to the function it gave.
    beginAtTop(this.$element[0] ?? null)
    this.onChange()?.(this.model?.filter)
  }

  showFilterOptions() {
    // The attribute arrives as text, so it is compared with 'true'.
    return Boolean(this.model && this.allowsFilterOptions === 'true' && this.collapse)
  }

  openFilterOptions() {
    const { model, filterModalOptions: options } = this
    if (!model || !options) return
    // Both must exist before the dialog opens, since its result is copied into them.
    model.filterOptions ??= {}
    model.sortOptions ??= {} as CurrentFilter['sortOptions']
    options.controller ??= 'FilterDialogController'
    options.animation ??= 'slide-in-right'
    this.$modal.show<FilterDialogResult>(options).then(
      ({ filterOptions, sortOptions }) => {
        beginAtTop(this.$element[0] ?? null)
        // Copied into the same objects, so other holders of them see the change, and keys missing
        // from the result keep their values.
        Object.assign(model.filterOptions as object, filterOptions)
        Object.assign(model.sortOptions as object, sortOptions)
        this.onFilterOptionsUpdate()?.(filterOptions)
        this.onSortOptionsUpdate()?.(sortOptions)
        // The options object is still the same one, so the watch would not notice the new choice.
        this.markOptions(options)
      },
      () => {
        // Dismissed: the list stays as it is.
      },
    )
  }

  private markOptions({ isDefaultFilterOptions, locals }: DialogOptions) {
    const { filterOptions = {}, sortOptions } = this.model ?? {}
    // Read before it is overwritten: going from true to false pulses, while staying false or
    // becoming true does not.
    const wasChanged = this.notDefaultOptions
    this.notDefaultOptions =
      !isDefaultFilterOptions(filterOptions) || !dequal(sortOptions, locals.defaultSortOptions)
    if (wasChanged && !this.notDefaultOptions) this.pulse()
  }

  private pulse() {
    // A second return to the defaults within the 1000 ms starts no new timer; the running pulse
    // ends on time.
    if (this.defaultOptionsPulse) return
    this.defaultOptionsPulse = true
    // Given just a number, `$timeout` resolves after that delay and runs a digest, so the template
    // sees the end.
    this.$timeout(PULSE).then(() => {
      this.defaultOptionsPulse = false
    })
  }
}
