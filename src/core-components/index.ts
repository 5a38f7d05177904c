import angular from 'angular'
import { legacyModalsModule } from '~/state/modals/legacy'
import { contextMenuModule, listItemModule } from './context-menu'
import { directivesModule } from './directives'
import { inPlaceEditorModule, transformerModule } from './editor'
import { FilterInputModule } from './filter-input'
import { filtersModule } from './filtering'
import { helpModule } from './help'
import { svgIconModule } from './icons/svg-icon-directive'
import { imagePanelModule } from './image-panel'
import { kitBindingsModule } from './kit-bindings'
import { loadingIconModule } from './loading-icon'
import { pickersModule } from './pickers'
import { popoverSelectModule } from './popover-select'
import { popupModule } from './popup'
import { phoneSearchButtonModule } from './search-box'
import { selectorsModule } from './selectors'
import { toastModule } from './toast'
import { transformingButtonsModule } from './transforming-buttons'

/** The generic components that the legacy layer knows. */
export const coreComponentsModule = angular.module('app.core-components', [
  contextMenuModule,
  listItemModule,
  FilterInputModule,
  filtersModule,
  phoneSearchButtonModule,
  helpModule,
  directivesModule,
  imagePanelModule,
  inPlaceEditorModule,
  legacyModalsModule,
  loadingIconModule,
  pickersModule,
  popoverSelectModule,
  popupModule,
  selectorsModule,
  svgIconModule,
  toastModule,
  transformerModule,
  transformingButtonsModule,
  kitBindingsModule,
]).name
