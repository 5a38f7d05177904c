import angular from 'angular'
import { durationFormatter } from '~/core-components/entry/durations'
import { FilterDialogController } from '~/core-components/searching/filter-dialogs'
import { filterInput } from '~/core-components/searching/search-box'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import { buildBaseFilterMixin } from './base-filter-mixin'
import { filterContainer } from './filter-container'
import { infiniteScroll } from './infinite-scroll'
import { configureListFunctions } from './list-functions'

export type { BaseFilterMixin } from './base-filter-mixin'
export { CachedFilter, DEFAULT_PAGE_SIZE } from './cached-filter'
export type { CurrentFilter, FilterConfig, ListOptions } from './filter-config'
export type { FilterContainer } from './filter-container'

/** What the legacy list screens filter, sort and page with. */
export const filtersModule = angular
  .module('app.core-utilities.filters', ['ui.router', persistentCacheModule])
  .config(configureListFunctions)
  .factory('BaseFilterMixin', buildBaseFilterMixin)
  .directive('durationFormatter', durationFormatter)
  .directive('filterContainer', filterContainer)
  .directive('filterInput', filterInput)
  .directive('infiniteScroll', infiniteScroll)
  .controller('FilterDialogController', FilterDialogController).name
