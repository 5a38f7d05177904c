/*
 * Registers the Angular modules that connect the legacy layer's overlay services to the UI kit.
 * The context menu is a factory of its own, whereas `$popover` and `$popup` exist first and get
 * their operations from a decorator. When the app runs, the overlays' loader is handed to
 * `fetchAhead`.
 */
import angular from 'angular'
import { popupModule } from '~/core-components/overlays/popup'
import { toastModule } from '~/core-components/overlays/toast'
import { fetchAhead } from '~/platform/fetch-ahead'
import { loadOverlays } from '~/platform/kit-overlay'
import type { ServiceName } from '~/platform/services'
import { buildContextMenuSheet } from './context-menu-sheet'
import { kitPopovers } from './kit-popovers'
import { kitPopups } from './kit-popups'

export type { MenuCommand, MenuOptions } from './context-menu-sheet'
export type { Popover, PopoverService } from './kit-popovers'

/** A configuration block that gives a service of the legacy layer its operations from the UI kit. */
const bindToKit = (
  name: ServiceName,
  operations: angular.Injectable<(...args: never[]) => object>,
) => {
  const configure = ($provide: angular.auto.IProvideService) => {
    // The service object itself is extended, not replaced: its other members stay, and an
    // operation of the same name overrides the one it had.
    $provide.decorator(name, [
      '$delegate',
      '$injector',
      ($delegate: object, $injector: angular.auto.IInjectorService) =>
        Object.assign($delegate, $injector.invoke(operations as angular.Injectable<() => object>)),
    ])
  }
  // Names the dependency for the injector, which would otherwise read it from the parameter's name
  // and fail once that is minified.
  configure.$inject = ['$provide']
  return configure
}

const contextMenuSheetModule = angular
  .module('app.core-components-implementation.context-menu', [toastModule])
  .factory('ContextMenuServiceImpl', buildContextMenuSheet).name

/**
 * Starts as an empty object, because a decorator needs a registered service to work on.
 */
const popoversModule = angular
  .module('app.components.popovers', [])
  .factory('$popover', () => ({})).name

const kitPopoversModule = angular
  .module('app.core-components-implementation.popover', [popoversModule, toastModule, 'ui.router'])
  .config(bindToKit('$popover', kitPopovers)).name

const kitPopupsModule = angular
  .module('app.core-components-implementation.popup', [popupModule, 'ui.router'])
  .config(bindToKit('$popup', kitPopups)).name

/** What the legacy layer's popups, popovers and menus are drawn with. */
export const kitBindingsModule = angular
  .module('app.core-components-implementation', [
    contextMenuSheetModule,
    kitPopoversModule,
    kitPopupsModule,
  ])
  .run(() => fetchAhead(loadOverlays)).name
