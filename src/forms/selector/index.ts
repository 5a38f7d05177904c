import angular from 'angular'
import { formSelect } from './form-select'
import template from './form-selector.html?raw'
import { buildFormSelectorFilterMixin } from './form-selector-filter'
import { FormSelectorPanelController } from './form-selector-panel-controller'
import '~/core-components/choosing/choice-field.css'
import './form-select.css'

/** Lets any screen choose a form: `<form-select>`, or `selectorsService.selectForm()`. */
export const formSelectorModule = angular
  .module('app.forms.selector', [])
  .factory('FormSelectorFilterMixin', buildFormSelectorFilterMixin)
  .controller('FormSelectorPanelController', FormSelectorPanelController)
  .component('formSelect', formSelect)
  .value('formPicker', {
    template,
    controller: 'FormSelectorPanelController',
    controllerAs: 'selector',
  }).name
