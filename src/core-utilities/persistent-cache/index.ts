/*
 * Registers the persistent cache factory with AngularJS and gives out the module's name, which
 * dependent modules list.
 */
import angular from 'angular'
import { PersistentCacheFactoryProvider } from './persistent-cache-factory'

export type { DeviceCache, PersistentCacheFactory } from './persistent-cache-factory'

export const persistentCacheModule = angular
  .module('persistent-cache', [])
  .provider('$persistentCacheFactory', PersistentCacheFactoryProvider).name
