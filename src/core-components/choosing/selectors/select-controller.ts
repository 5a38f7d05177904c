import type angular from 'angular'
import { blurSearchField } from '~/core-components/searching/search-fields'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'

/** Picks one entry of any list, in the dialog of `$modal.showBasicSelector`. */
export class SelectController {
  static $inject = [
    '$scope',
    '$modal',
    'SelectorFilterMixin',
    'header',
    'toString',
    'currentValue',
    'currentFilter',
    'loadList',
  ]

  constructor(
    $scope: angular.IScope,
    $modal: ModalHandle,
    SelectorFilterMixin: Services['SelectorFilterMixin'],
    header: string,
    displayMethod: string,
    currentValue: unknown,
    currentFilter: string | null,
    loadList: () => unknown,
  ) {
    const selector = {
      filteredList: [] as unknown,
      header,
      // The name of a method. Nothing may turn this object into a text.
      toString: displayMethod,
      currentValue,
      onSelect(entry: unknown) {
        blurSearchField()
        $modal.hide(entry)
      },
      cancel() {
        blurSearchField()
        $modal.cancel()
      },
    }
    Object.assign($scope, { selector })
    SelectorFilterMixin(selector, $scope, displayMethod, currentFilter).initFiltering(loadList())
  }
}
