/*
 * Gathers the form screens into one AngularJS module, on top of the builder and the selector. The
 * filters and utilities are registered as factories, the pages' controllers by name, and the two
 * React headers as directives. The page templates are exported beside it as raw text.
 */
import angular from 'angular'
import { buildFormUtils } from '~/forms/form-utils'
import { formSelectorModule } from '~/forms/selector'
import { componentDirective } from '~/platform/component-bridge'
import { formBuilderModule } from './builder'
import { FormCreateController } from './form-create-controller'
import { FormListController } from './form-list-controller'
import { buildFormListFilter } from './form-list-filter'
import { FormsEditHeader, FormsListHeader } from './forms-headers'

export { default as formEditorPage } from './form-editor.html?raw'
export { default as formsListPage } from './forms-list.html?raw'

/**
 * The chain ends in the module's name, which is what other modules list as a dependency. The
 * strings given to componentDirective must match the headers' props.
 */
export const screens = angular
  .module('app.forms.screens', [formBuilderModule, formSelectorModule])
  .factory('FormUtils', buildFormUtils)
  .factory('FormListFilter', buildFormListFilter)
  .controller('FormListController', FormListController)
  .controller('FormCreateController', FormCreateController)
  .directive(
    'formsListHeader',
    componentDirective(FormsListHeader, ['className', 'onFilterChange', 'onClickCreate']),
  )
  .directive(
    'formsEditHeader',
    componentDirective(FormsEditHeader, [
      'className',
      'isExistingForm',
      'isSaving',
      'onGoBack',
      'onClickSave',
      'onClickOptions',
    ]),
  ).name
