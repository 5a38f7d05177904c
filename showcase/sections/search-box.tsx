/*
 * Runs the AngularJS filter input over 5000 generated names, with a filter dialog and a list that
 * loads by pages. The controller connects a BaseFilterMixin to its scope: each text from
 * filterObservable narrows the names, and updateFilter receives the matches under the key 'sites',
 * which the template repeats. The module takes in the controller and what it depends on, and
 * render passes its name to LegacyTemplate.
 */
import angular from 'angular'
import { map } from 'rxjs'
import { datesModule } from '~/core-components/entry/dates'
import { filtersModule } from '~/core-components/searching'
import {
  buildFilterTemplate,
  checkboxGroup,
  DateFilterDialogController,
  dateRangeSection,
} from '~/core-components/searching/filter-dialogs'
import { filterByProperty } from '~/core-utilities/lists'
import { injectable } from '~/platform/services'
import { legacyServicesModule } from '../legacy-services'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * Names run from "Mast 1" to "Mast 5000". The braces and the tag must appear as typed, because
 * ng-bind writes plain text: a 49 or a bold word on the page would mean that a name was compiled
 * as a template.
 */
const SITES = Array.from({ length: 5000 }, (_, index) => ({
  name: `Mast ${index + 1}, {{7*7}} <b>north</b>`,
}))

/**
 * The group and its option keys repeat those of filterOptions.status in the controller, so a key
 * changed here has to change there too.
 */
const filterTemplate = buildFilterTemplate(
  checkboxGroup({
    group: 'status',
    title: 'tasks.filters.status.header.label',
    options: [
      {
        key: 'complete',
        label: 'status.complete.label',
        icon: 'status-mark complete',
      },
      {
        key: 'in_progress',
        label: 'status.in_progress.label',
        icon: 'status-mark in_progress',
      },
      {
        key: 'pending',
        label: 'status.pending.label',
        icon: 'status-mark pending',
      },
    ],
  }),
  dateRangeSection,
)

/**
 * The string 'sites' ties the parts together: it is registered, updated and counted here, and the
 * template uses it in ng-repeat, hasMore and loadMore.
 */
const SitesController = injectable(['$scope', 'BaseFilterMixin'], ($scope, BaseFilterMixin) => {
  const filter = new BaseFilterMixin($scope, {
    cacheId: 'sites',
    filterTemplate,
    filterOptions: {
      status: { complete: true, in_progress: true, pending: true },
      dateRange: { useAfter: false, useBefore: false },
    },
    enablePagination: true,
  })
  filter.registerFilter('sites')
  // Each text filters the full SITES again, not the previous matches, so names come back when
  // letters are deleted.
  filter.activeSubscriptions.push(
    filter.filterObservable
      .pipe(map((text) => filterByProperty('name')(SITES, text)))
      .subscribe(filter.updateFilter('sites', $scope)),
  )
  // Must come after the mixin is constructed: nothing else here puts filterModalOptions on the
  // scope, and Object.assign throws on an undefined target.
  const { filterModalOptions } = $scope as unknown as { filterModalOptions: object }
  Object.assign(filterModalOptions, { controller: DateFilterDialogController })
  // A function, so that the template's size() is evaluated again in each digest.
  Object.assign($scope, { size: () => filter.size('sites') })
})

const sitesModule = angular
  .module('showcase.sites', [filtersModule, datesModule, legacyServicesModule])
  .controller('SitesController', SitesController).name

const template = `
  <div ng-controller="SitesController">
    <filter-input model="currentFilter" filter-modal-options="filterModalOptions"
      on-change="filterChanged" on-filter-options-update="onFilterOptionsUpdate"
      on-sort-options-update="onSortOptionsUpdate" locked-open-desktop="true"
      show-filter-options="true"></filter-input>
    <p class="text-quiet" ng-bind="size() + ' masts'"></p>
    <div class="scroll-content ListSpecimen">
      <div class="list">
        <div class="item" ng-repeat="site in sites" ng-bind="site.name"></div>
      </div>
      <infinite-scroll ng-if="hasMore('sites')" on-infinite="loadMore('sites')"></infinite-scroll>
    </div>
  </div>`

export const section: Section = {
  name: 'Search box',
  group: 'Page templates',
  render: () => <LegacyTemplate template={template} modules={[sitesModule]} />,
}
