import angular from 'angular'
import { legacyModalsModule } from '~/state/modals/legacy'
import { FilterInputModule } from './filter-input'
import { kitBindingsModule } from './kit-bindings'
import { popupModule } from './popup'
import { toastModule } from './toast'

/** The generic components that the legacy layer knows. */
export const coreComponentsModule = angular.module('app.core-components', [
  FilterInputModule,
  legacyModalsModule,
  popupModule,
  toastModule,
  kitBindingsModule,
]).name
