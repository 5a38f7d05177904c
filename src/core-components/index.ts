import angular from 'angular'
import { legacyModalsModule } from '~/state/modals/legacy'
import { conflictsModule } from './entry/conflicts'
import { contextMenuModule } from './overlays/context-menu'
import { kitBindingsModule } from './overlays/kit-bindings'
import { popupModule } from './overlays/popup'
import { toastModule } from './overlays/toast'

/** The services that may show something over any page, from the start of the app. */
export const coreComponentsModule = angular.module('app.core-components', [
  conflictsModule,
  contextMenuModule,
  legacyModalsModule,
  popupModule,
  toastModule,
  kitBindingsModule,
]).name
