import angular from 'angular'
import { transformingButtonsModule } from './buttons/stateful-button/flip-buttons-module'
import { popoverSelectModule } from './choosing/popover-select'
import { selectorsModule } from './choosing/selectors'
import { datesModule } from './entry/dates'
import { inPlaceEditorModule, transformerModule } from './entry/editor'
import { formDialogModule } from './entry/form/form-dialog'
import { swipeRowModule } from './lists/swipeout/swipe-row'
import { avatarModule } from './marks/avatars/avatar-element'
import { svgIconModule } from './marks/icons/svg-icon-directive'
import { loadingIconModule } from './marks/loading-icon'
import { listItemModule } from './overlays/context-menu/list-item-module'
import { helpModule } from './overlays/help'
import { imagePanelModule } from './overlays/image-panel'
import { pageElementsModule } from './page/frame'
import { FilterInputModule, filtersModule, phoneSearchButtonModule } from './searching'
import { directivesModule } from './small-directives'

/** The generic components that page templates of the legacy layer are made of. */
export const pageComponentsModule = angular.module('app.page-components', [
  avatarModule,
  formDialogModule,
  listItemModule,
  FilterInputModule,
  filtersModule,
  phoneSearchButtonModule,
  helpModule,
  directivesModule,
  imagePanelModule,
  inPlaceEditorModule,
  loadingIconModule,
  pageElementsModule,
  datesModule,
  popoverSelectModule,
  selectorsModule,
  svgIconModule,
  swipeRowModule,
  transformerModule,
  transformingButtonsModule,
]).name
