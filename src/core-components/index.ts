import angular from 'angular'
import { legacyModalsModule } from '~/state/modals/legacy'
import { transformingButtonsModule } from './buttons/transforming-buttons'
import { popoverSelectModule } from './choosing/popover-select'
import { selectorsModule } from './choosing/selectors'
import { directivesModule } from './directives'
import { datesModule } from './entry/dates'
import { inPlaceEditorModule, transformerModule } from './entry/editor'
import { swipeRowModule } from './lists/swipeout/swipe-row'
import { avatarModule } from './marks/avatars/avatar-element'
import { svgIconModule } from './marks/icons/svg-icon-directive'
import { loadingIconModule } from './marks/loading-icon'
import { contextMenuModule, listItemModule } from './overlays/context-menu'
import { helpModule } from './overlays/help'
import { imagePanelModule } from './overlays/image-panel'
import { kitBindingsModule } from './overlays/kit-bindings'
import { popupModule } from './overlays/popup'
import { toastModule } from './overlays/toast'
import { pageElementsModule } from './page/frame'
import { FilterInputModule, filtersModule, phoneSearchButtonModule } from './searching'

/** The generic components that the legacy layer knows. */
export const coreComponentsModule = angular.module('app.core-components', [
  avatarModule,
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
  pageElementsModule,
  datesModule,
  popoverSelectModule,
  popupModule,
  selectorsModule,
  svgIconModule,
  swipeRowModule,
  toastModule,
  transformerModule,
  transformingButtonsModule,
  kitBindingsModule,
]).name
