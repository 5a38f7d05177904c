/*
 * Gathers what the search box offers to other code. The module's run block passes `FilterInput` to
 * the injector helper, as the component takes `$modal` from its static `dependencies` and not from
 * props.
 */
import angular from 'angular'
import { runInjector } from '~/core-utilities/injector'
import { FilterInput } from './filter-input'

export { FilterInput, type FilterInputProps } from './filter-input'
export { filterInput } from './filter-input-directive'
export { FilterInputView } from './filter-input-view'
export { phoneSearchButtonModule } from './phone-search-button'
export { useSharedSearch } from './search-text'

export const FilterInputModule = angular
  .module('app.core-components.FilterInput', [])
  .run(runInjector(FilterInput)).name
