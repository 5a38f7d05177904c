/*
 * Registers the select with AngularJS and exports its option helpers and component for direct
 * import. In the module, the options parser and the template builder become injectable services,
 * which the select's controller receives by name.
 */
import angular from 'angular'
import { kitBindingsModule } from '~/core-components/overlays/kit-bindings'
import { runInjector } from '~/core-utilities/injector'
import { hashMapModule } from '~/core-utilities/misc'
import { buildSelectOptions } from './options-expression'
import { generatePopoverTemplate } from './popover-list'
import { PopoverSelectComponent } from './popover-select'
import { popoverSelect, popoverSelectContainer } from './popover-select-directive'

export { buildDefaultOptions, type PopoverOptions } from './popover-options'
export { PopoverSelectComponent, type PopoverSelectProps } from './popover-select'
export { SelectOption } from './select-option'

/**
 * Holds the module's name, not the module, so that other modules can list it among their
 * dependencies.
 */
export const popoverSelectModule = angular
  .module('app.components.popover-select', [hashMapModule, kitBindingsModule])
  .constant('PopoverSelectComponent', PopoverSelectComponent)
  .constant('popoverSelectTemplateService', { generatePopoverTemplate })
  .factory('$selectOptions', buildSelectOptions)
  .directive('popoverSelect', popoverSelect)
  .directive('popoverSelectContainer', popoverSelectContainer)
  .run(runInjector(PopoverSelectComponent)).name
