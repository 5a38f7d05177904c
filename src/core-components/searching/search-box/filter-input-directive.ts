import type angular from 'angular'
import { focusSearchField } from '~/core-components/searching/search-fields'
import { SearchBoxController } from './search-box-controller'
import { searchBoxTemplate } from './search-box-template'
import './filter-input.css'
import './search-box.css'

/**
 * `<filter-input>` is the search box of the legacy lists. It is bound to what a list's filter
 * publishes: `model="currentFilter" on-change="filterChanged"` and, for the filter dialog,
 * `filter-modal-options`, `on-filter-options-update` and `on-sort-options-update`.
 */
export const filterInput = (): angular.IDirective => ({
  restrict: 'E',
  scope: {},
  bindToController: {
    model: '=',
    filterModalOptions: '=?',
    collapse: '=?',
    onChange: '&',
    onFilterOptionsUpdate: '&',
    onSortOptionsUpdate: '&',
    searchOnlyText: '@searchOnly',
    lockedOpenDesktop: '@',
    allowsFilterOptions: '@showFilterOptions',
  },
  controller: SearchBoxController,
  controllerAs: 'searchBox',
  template: searchBoxTemplate,
  link(_scope, element, _attributes, controller) {
    const searchBox = controller as SearchBoxController
    // Still within the tap that expands the box: later, a phone would not open its keyboard.
    element.on('click', ({ target }) => {
      const isToggle = (target as Element).matches('.SearchBox__toggle')
      if (isToggle && !searchBox.collapse) focusSearchField(element[0] as Element)
    })
  },
})
