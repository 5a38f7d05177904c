/*
 * Adds list helpers and the sort methods to Angular's `$filter` service as properties, so that
 * code which injects `$filter` finds them there. A decorator does it in the config phase, and the
 * `Services` typing tells TypeScript of the same keys.
 */
import type angular from 'angular'
import {
  combineLists,
  filterByProperty,
  filterWithToString,
  replaceArrayContents,
  sortByProperty,
  sortByPropertyAccessor,
  toArray,
} from '~/core-utilities/lists'
import { SortMethod } from '~/state/sort-method'

const LIST_FUNCTIONS = {
  SORT_METHODS: SortMethod,
  $sortByProperty: sortByProperty,
  $sortByPropertyAccessor: sortByPropertyAccessor,
  $filterWithToString: filterWithToString,
  $filterByProperty: filterByProperty,
  $combineLists: combineLists,
  $replaceArrayContents: replaceArrayContents,
  toArray,
}

declare module '~/platform/services' {
  interface Services {
    $filter: angular.IFilterService & typeof LIST_FUNCTIONS
  }
}

/**
 * The service object itself is extended and returned, so `$filter(name)` can still be called as
 * before.
 */
const extendFilterService = ($delegate: angular.IFilterService) =>
  Object.assign($delegate, LIST_FUNCTIONS)

/** Puts the list helpers on the framework's filter service, where filter services look for them. */
export const configureListFunctions = ($provide: angular.auto.IProvideService) => {
  $provide.decorator('$filter', ['$delegate', extendFilterService])
}
configureListFunctions.$inject = ['$provide']
