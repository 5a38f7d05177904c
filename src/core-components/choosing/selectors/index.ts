import angular from 'angular'
import { filtersModule } from '~/core-components/searching'
import { legacyModalsModule } from '~/state/modals/legacy'
import { SelectController } from './select-controller'
import { buildSelectorFilterMixin } from './selector-filter-mixin'
import { buildSelectorsService } from './selectors-service'
import { StatusRejectionDialogController } from './status-rejection'

export type { PickedPerson } from './selectors-service'
export { statusRejectionModal } from './status-rejection'

/** Dialogs that pick one entry of a list. */
export const selectorsModule = angular
  .module('app.components.selectors', [filtersModule, legacyModalsModule])
  .factory('selectorsService', buildSelectorsService)
  .factory('SelectorFilterMixin', buildSelectorFilterMixin)
  .controller('SelectController', SelectController)
  .controller('StatusRejectionDialogController', StatusRejectionDialogController).name
