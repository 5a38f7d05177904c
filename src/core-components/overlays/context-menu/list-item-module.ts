import angular from 'angular'
import { ListItem } from '~/core-components/lists/rows'
import { runInjector } from '~/core-utilities/injector'
import { ContextMenuPolyfillService } from './long-press-service'

const longPressModule = angular
  .module('app.core-components.utils', [])
  .service(ContextMenuPolyfillService.SERVICE_NAME, ContextMenuPolyfillService).name

/** Gives the rows of the component layer their long press. */
export const listItemModule = angular
  .module('app.components', [longPressModule])
  .run(runInjector(ListItem)).name
