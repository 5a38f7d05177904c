import angular from 'angular'
import { legacyModalsModule } from '~/state/modals/legacy'
import { FilterInputModule } from './filter-input'
import { toastModule } from './toast'

/** The generic components that the legacy layer knows. */
export const coreComponentsModule = angular.module('app.core-components', [
  FilterInputModule,
  legacyModalsModule,
  toastModule,
]).name
