import type angular from 'angular'
import { injectable } from '~/platform/services'

/** What a list finds among its ancestors when its search box stands outside of it. */
interface FilterContainer {
  /** The search box and the functions that it reports to live on this scope. */
  getFilterScope(): angular.IScope
}

/** `<filter-container>` holds a search box and, further down, the list that the box filters. */
export const filterContainer = (): angular.IDirective => ({
  restrict: 'EA',
  scope: true,
  controller: injectable(['$scope'], function (this: FilterContainer, $scope) {
    this.getFilterScope = () => $scope
  }),
})
