/*
 * Gathers the directives of the form builder into one AngularJS module and exports its name. The
 * builder itself binds the form both ways, takes its api as optional, and receives create-form as
 * text under the name startsNew, not as a boolean. Importing the module also loads the styles and
 * runs the set-up below.
 */
import angular from 'angular'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { componentDirective } from '~/platform/component-bridge'
import { defineReorderGroup } from '~/platform/reorder-group'
import { formFieldBuilder } from './field-card'
import { formFieldBuilderEditInternal } from './field-editor'
import { formFieldPreview } from './field-preview'
import template from './form-builder.html?raw'
import { FormBuilderController } from './form-builder-controller'
import { formOption } from './form-option'
import { formOptions } from './form-options'
import { FORM_SAVE_RESULT } from './save-result'
import { whenNear } from './when-near'
import '~/core-components/lists/create-card/create-card.css'
import './form-builder.css'

// Runs once, when this module is first imported, and so before the directives below can be
// compiled.
defineReorderGroup()

/** `<form-builder model="form" builder-api="api" create-form="true">` */
const formBuilder = (): angular.IDirective => ({
  restrict: 'E',
  scope: { model: '=', builderApi: '=?', startsNew: '@createForm' },
  controller: FormBuilderController,
  controllerAs: 'formBuilder',
  bindToController: true,
  template,
})

/**
 * Ends in the name, so the export is a string that another module can put in its list of
 * dependencies.
 */
export const formBuilderModule = angular
  .module('app.forms.builder', [])
  .constant('FORM_SAVE_RESULT', FORM_SAVE_RESULT)
  .directive('formBuilder', formBuilder)
  .directive('formFieldBuilder', formFieldBuilder)
  .directive('formFieldBuilderEditInternal', formFieldBuilderEditInternal)
  .directive('formFieldPreview', formFieldPreview)
  .directive('formOption', formOption)
  .directive('formOptions', formOptions)
  .directive('whenNear', whenNear)
  .directive(
    'formBuilderStatus',
    componentDirective(StatusOverlayComponent, ['mode', 'showRetry', 'onClickRetry']),
  ).name
