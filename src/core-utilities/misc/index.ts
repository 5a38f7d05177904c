/*
 * Offers the folder's helpers in two ways: as plain imports, and as AngularJS services for code
 * that gets them injected.
 */
import angular from 'angular'
import { AGREED, bindToExit, injectBindToExit, mayLeavePage } from './bind-to-exit'
import { buildEventBus } from './event-bus'
import { buildHashMap } from './hash-map'
import { blockPerItem, blockPromise, compareStr, eachPromise, verifyProperties } from './misc-utils'

export type { EventBus } from './event-bus'
export { GlobalEvents } from './global-events'
export type { HashMap } from './hash-map'
export {
  AGREED,
  bindToExit,
  blockPerItem,
  blockPromise,
  compareStr,
  eachPromise,
  mayLeavePage,
  verifyProperties,
}

export class MiscUtils {
  blockPromise = blockPromise
  bindToExit = bindToExit
  eachPromise = eachPromise
  compareStr = compareStr
  verifyProperties = verifyProperties
}

declare module '~/platform/services' {
  interface Services {
    $miscUtils: MiscUtils
  }
}

/**
 * `miscUtilsModule` does not pull this module in, unlike `hashMapModule`, so whoever injects
 * `EventBus` must depend on it.
 */
export const eventBusModule = angular.module('eventBus', []).factory('EventBus', buildEventBus).name

export const hashMapModule = angular.module('hashMap', []).factory('HashMap', buildHashMap).name

/**
 * The run block hands `$transitions` to `bindToExit`; a screen bound before that gets no router
 * hooks.
 */
export const miscUtilsModule = angular
  .module('app.core-utilities.misc-utils', ['ui.router', hashMapModule])
  .service('$miscUtils', MiscUtils)
  .run(injectBindToExit).name
