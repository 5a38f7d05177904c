import angular from 'angular'
import { domainEditorProperty } from './domain-editor-property'
import { domainError } from './domain-error'
import { domainList } from './domain-list'

/** Holds the bindings of a picker, and shows nothing itself. */
const modalSelector = () => ({
  restrict: 'E',
  scope: {},
  controller: class {},
  controllerAs: 'modalSelector',
  bindToController: { currentValue: '=?model', loadList: '&' },
})

/** Template tools for entity instances of any class. */
export const domainDirectivesModule = angular
  .module('app.domain-directives', ['domain'])
  .directive('domainEditorProperty', domainEditorProperty)
  .directive('domainError', domainError)
  .directive('domainList', domainList)
  .directive('modalSelector', modalSelector).name
