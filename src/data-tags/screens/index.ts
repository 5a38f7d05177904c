/*
 * Registers the dialog, the filters, the controllers and the header of the data tag screens in one
 * AngularJS module, and exports the templates of the two pages beside it. The names given here are
 * what gets injected or looked up: the dialog service, for one, opens its controller by the string
 * "DataTagsCreateController", so a rename has to be made in both places.
 */
import angular from 'angular'
import { formSelectorModule } from '~/forms/selector'
import { componentDirective } from '~/platform/component-bridge'
import { defineElements } from '~/platform/ui-kit'
import { DataTagsHeader } from './data-tags-header'
import { DataTagsManageController } from './data-tags-manage-controller'
import { buildDataTagsService } from './data-tags-service'
import { DataTagsManageTaggedController } from './data-tags-tagged-controller'
import { DataTagsCreateController } from './tag-create-controller'
import { buildDataTagsManageFilter, buildDataTagsManageTaggedFilter } from './tag-filters'
import { DataTagsFilterService } from './tag-lists'
import '~/core-components/lists/choice-rows.css'

export { default as dataTagsManagePage } from './data-tags-manage.html?raw'
export { default as dataTagsTaggedPage } from './data-tags-tagged.html?raw'

defineElements.spinner()

/**
 * This holds the module's name, a string, for use as a dependency of other modules. The
 * directive's list leaves out the breadcrumb path, as the header derives it.
 */
export const screens = angular
  .module('app.data-tags.screens', [formSelectorModule])
  .constant('DataTagsFilterService', DataTagsFilterService)
  .factory('DataTagsService', buildDataTagsService)
  .factory('DataTagsManageFilter', buildDataTagsManageFilter)
  .factory('DataTagsManageTaggedFilter', buildDataTagsManageTaggedFilter)
  .controller('DataTagsCreateController', DataTagsCreateController)
  .controller('DataTagsManageController', DataTagsManageController)
  .controller('DataTagsManageTaggedController', DataTagsManageTaggedController)
  .directive(
    'tagsHeader',
    componentDirective(DataTagsHeader, [
      'title',
      'hasChanges',
      'onGoBack',
      'onFilterChange',
      'onClickCreate',
      'onClickSave',
      'onClickOptions',
    ]),
  ).name
