import angular from 'angular'
import { durationFormatter } from '~/core-components/entry/durations'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import { FilterDialogController } from './filter-dialogs'
import {
  buildBaseFilterMixin,
  configureListFunctions,
  filterContainer,
  infiniteScroll,
} from './filtering'
import { filterInput } from './search-box'

export { FilterInputModule, phoneSearchButtonModule } from './search-box'

/** What the legacy list screens search, filter, sort and page with. */
export const filtersModule = angular
  .module('app.core-utilities.filters', ['ui.router', persistentCacheModule])
  .config(configureListFunctions)
  .factory('BaseFilterMixin', buildBaseFilterMixin)
  .directive('durationFormatter', durationFormatter)
  .directive('filterContainer', filterContainer)
  .directive('filterInput', filterInput)
  .directive('infiniteScroll', infiniteScroll)
  .controller('FilterDialogController', FilterDialogController).name
