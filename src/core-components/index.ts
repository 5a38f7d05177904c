import angular from 'angular'
import { legacyModalsModule } from '~/state/modals/legacy'
import { FilterInputModule } from './filter-input'
import { kitBindingsModule } from './kit-bindings'
import { pickersModule } from './pickers'
import { popoverSelectModule } from './popover-select/module'
import { popupModule } from './popup'
import { toastModule } from './toast'
import { transformingButtonsModule } from './transforming-buttons'

/** The generic components that the legacy layer knows. */
export const coreComponentsModule = angular.module('app.core-components', [
  FilterInputModule,
  legacyModalsModule,
  pickersModule,
  popoverSelectModule,
  popupModule,
  toastModule,
  transformingButtonsModule,
  kitBindingsModule,
]).name
